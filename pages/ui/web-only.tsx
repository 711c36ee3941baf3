import { lazy, Suspense, type ComponentType } from 'react';
import { buildFlags } from '#pages/base/build-flags.ts';

/** A component of the web site's build: this application draws nothing in its place, and never loads it. */
export function webOnly<Props extends object>(load: () => Promise<{ readonly default: ComponentType<Props> }>) {
  const Part = lazy(load) as ComponentType<Props>;
  return function WebOnly(props: Props) {
    return (
      buildFlags.isWebBuild && (
        <Suspense>
          <Part {...props} />
        </Suspense>
      )
    );
  };
}
