import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { guardEnding } from '#pages/core/guard-ending.ts';
import type { FormHandle } from './leave-form.ts';

/** While something typed isn't saved, the page doesn't end without a question. */
export function useUnsaved(isUnsaved: boolean): void {
  useEffect(() => (isUnsaved ? guardEnding() : undefined), [isUnsaved]);
}

/** The same for a form that has to be asked, which the dialog around it does before it closes. */
export function useFormHandle(ref: Ref<FormHandle> | undefined, hasUnsavedChanges: () => boolean): void {
  const [isUnsaved, setIsUnsaved] = useState(false);
  useImperativeHandle(ref, () => ({ hasUnsavedChanges }));
  const look = useEffectEvent(() => setIsUnsaved(hasUnsavedChanges()));
  useEffect(() => {
    const looking = new AbortController();
    // The fields hear of it first.
    const lookSoon = () => void setTimeout(() => looking.signal.aborted || look());
    for (const event of ['input', 'click']) addEventListener(event, lookSoon, { signal: looking.signal });
    return () => looking.abort();
  }, []);
  useUnsaved(isUnsaved);
}
