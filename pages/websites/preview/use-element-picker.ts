import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import type { PickerCommand } from '#contract/frames/element-picker.ts';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { readPickerReport } from './read-picker-report.ts';

export interface ElementPicking {
  /** The user may pick an element of the site. */
  readonly enableHighlight?: boolean;
  /** Without an element the pointer has left one. */
  readonly onElementHover?: (element: PickedElement | null) => void;
  readonly onElementClick?: (element: PickedElement) => void;
}

/** Speaks with the element picker of the site in a frame; a site without one does not answer. */
export function useElementPicker({ enableHighlight = false, onElementHover, onElementClick }: ElementPicking) {
  const dispatch = useAppDispatch();
  const frame = useRef<HTMLIFrameElement>(null);
  const isEditing = useAppSelector(({ editMode }) => editMode.webEditModeOpen) && enableHighlight;
  const picked = useAppSelector(({ editMode }) => editMode.clickedNode);
  const hasPicked = picked !== null;

  const tell = useCallback((command: PickerCommand) => frame.current?.contentWindow?.postMessage(command, '*'), []);
  // Each page of the site begins with its picker on.
  const tellState = useCallback(
    () => tell({ type: 'iframe-highlight-toggle', enabled: enableHighlight }),
    [tell, enableHighlight],
  );
  useEffect(tellState, [tellState]);
  useEffect(() => {
    if (!hasPicked) tell({ type: 'clear-selected-element' });
  }, [tell, hasPicked]);

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (!source || source !== frame.current?.contentWindow) return;
    const report = readPickerReport(data);
    if (report?.type === 'iframe-highlight-ready') {
      tellState();
      // The site was out of sight meanwhile, and has been loaded anew.
      if (isEditing && picked?.url === report.data.url)
        tell({ type: 'update-selected-element', selector: picked.selector });
    }
    if (report?.type === 'iframe-element-hover') onElementHover?.(report.data);
    if (report?.type !== 'iframe-element-click') return;
    onElementClick?.(report.data);
    if (isEditing) dispatch(editModeActions.setClickedNode(report.data));
    else tell({ type: 'clear-selected-element' });
  });
  useEffect(() => {
    const listening = new AbortController();
    addEventListener('message', hear, { signal: listening.signal });
    return () => listening.abort();
  }, []);

  return { frame, tellState };
}
