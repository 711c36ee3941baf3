import { lazy, Suspense, type ComponentType } from 'react';
import './Playground.css';

type DemoFile = { readonly default: ComponentType };

/** The demos by name: `ui/buttons/Button` for `pages/ui/buttons/Button.demo.tsx`. */
const demos = new Map(
  Object.entries(import.meta.glob<DemoFile>('../pages/**/*.demo.tsx')).map(([path, load]) => [
    path.slice('../pages/'.length, -'.demo.tsx'.length),
    lazy(load),
  ]),
);

const choices = new URLSearchParams(location.search);

/** The address with one choice changed: "theme" (light, dark), "lang" (en, zh), "build" (web) or "demo" (a name, or a folder). */
function addressWith(name: string, value: string) {
  const changed = new URLSearchParams(choices);
  changed.set(name, value);
  return `?${changed}`;
}

export function Playground() {
  const chosen = choices.get('demo') ?? 'ui';
  const shown = [...demos].filter(([name]) => name === chosen || name.startsWith(`${chosen}/`));
  const folders = new Set([...demos.keys()].map((name) => name.slice(0, name.lastIndexOf('/'))));
  return (
    <div className="playground">
      <nav aria-label="Demos">
        <p>
          <a href={addressWith('theme', 'light')}>light</a> <a href={addressWith('theme', 'dark')}>dark</a>{' '}
          <a href={addressWith('lang', 'en')}>English</a> <a href={addressWith('lang', 'zh')}>中文</a>{' '}
          <a href={addressWith('build', '')}>desktop</a> <a href={addressWith('build', 'web')}>web</a>
        </p>
        <ul>
          {[...folders, ...demos.keys()].toSorted().map((name) => (
            <li key={name}>
              <a href={addressWith('demo', name)} aria-current={name === chosen ? 'page' : undefined}>
                {name}
              </a>
            </li>
          ))}
        </ul>
      </nav>
      <main>
        <h1>{chosen}</h1>
        {/* All at once: an open hint keeps the place at which its anchor was first drawn. */}
        <Suspense>
          {shown.map(([name, Demo]) => (
            <section key={name} aria-label={name}>
              {shown.length > 1 && <h2>{name}</h2>}
              <Demo />
            </section>
          ))}
        </Suspense>
      </main>
    </div>
  );
}
