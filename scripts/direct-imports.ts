import type { Plugin } from 'vite';

const FROM_KIT = /import \{([^}]+)\} from (["'])antd\2/g;

/** `ColorPicker` lies in `color-picker`. */
const toFolder = (name: string) => name.replace(/(?<=[a-z])[A-Z]/g, (letter) => `-${letter}`).toLowerCase();

/** The kit's index leads to all its controls. Imported from where they lie, a page's first files hold only those it uses. */
export const directImports = (): Plugin => ({
  name: 'direct-imports',
  apply: 'build',
  enforce: 'post',
  transform: {
    filter: { id: { exclude: /node_modules/ }, code: 'antd' },
    handler: (code) =>
      code.replace(FROM_KIT, (_statement, names: string) =>
        names
          .split(',')
          .map((part) => {
            const [name = '', local = name] = part.trim().split(' as ');
            return `import ${local} from 'antd/es/${toFolder(name)}'`;
          })
          .join(';'),
      ),
  },
});
