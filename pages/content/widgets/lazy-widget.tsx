import type { ComponentType, ReactNode } from 'react';
import { LazyLibrary, useLibrary } from '../lazy-library.ts';

type Widgets = Readonly<Record<string, ComponentType<never>>>;
type AnyProps = Readonly<Record<string, unknown>> & { readonly children?: ReactNode };

/** Widgets whose code loads with the first of them. Until then each text stands on a line of its own. */
export function lazyWidgets<Library extends Widgets>(load: () => Promise<Library>) {
  const library = new LazyLibrary(load);
  return (name: keyof Library): ComponentType<never> =>
    function LazyWidget(props: AnyProps) {
      const Widget = useLibrary(library)?.[name] as ComponentType<AnyProps> | undefined;
      return Widget ? <Widget {...props} /> : <div>{props.children}</div>;
    };
}

export const displayWidget = lazyWidgets(() => import('./display-widgets.ts'));
export const formWidget = lazyWidgets(() => import('./form-widgets.ts'));
