import { type ComponentType, useEffect, useState } from 'react';

type Load<Props> = () => Promise<ComponentType<Props>>;

/**
 * A part of a page that loads when it is first wanted, and is drawn as soon as it is there. What waits in `Suspense`
 * React draws last of all: while the agent writes, the page changes so often that its turn may not come.
 */
export function latePart<Props extends object>(load: Load<Props>): ComponentType<Props> {
  let Part: ComponentType<Props> | undefined;
  return function LatePart(props: Props) {
    const [failure, setFailure] = useState<{ readonly reason: unknown }>();
    const [isHere, setIsHere] = useState(Part !== undefined);
    useEffect(() => {
      if (isHere) return;
      load().then(
        (loaded) => {
          Part = loaded;
          setIsHere(true);
        },
        (reason: unknown) => setFailure({ reason }),
      );
    }, [isHere]);
    if (failure) throw failure.reason;
    return Part && <Part {...props} />;
  };
}
