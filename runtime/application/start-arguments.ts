// How this process was started. Read before anyone changes process.argv, which Playwright's loader does.
const given = process.argv.slice(2);

/** The folder or file that Electron is told to run. */
export const application = given.find((text) => !text.startsWith('-')) ?? '.';

export const switches = new Map(
  given.flatMap((text) => {
    const [, name, value = ''] = text.match(/^--([^=]+)(?:=(.*))?$/s) ?? [];
    return name ? [[name, value] as const] : [];
  }),
);

export const isHeadless = switches.has('headless') || !!process.env['RUNTIME_HEADLESS'] || !process.env['DISPLAY'];
