import { useEffect, useState } from 'react';

/** What the service takes to serve a site with or without its watermark. */
const TIME_TO_APPLY = 5000;

/** Whether the watermark is off, as the site itself shows it: later than the setting changes. */
export function useAppliedWatermark(isRemoved = false): boolean {
  const [applied, setApplied] = useState(isRemoved);
  useEffect(() => {
    const timer = setTimeout(() => setApplied(isRemoved), TIME_TO_APPLY);
    return () => clearTimeout(timer);
  }, [isRemoved]);
  return applied;
}
