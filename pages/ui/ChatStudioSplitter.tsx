import clsx from 'clsx';
import { useEffect, useRef, useState, type KeyboardEvent, type PointerEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import './ChatStudioSplitter.css';

interface ChatStudioSplitterProps {
  readonly className?: string;
  /** Width of the workspace panel in percent of the chat page. */
  readonly studioWidth: number;
  readonly onStudioWidthChange: (percent: number) => void;
}

interface Drag {
  readonly startX: number;
  readonly startWidth: number;
  readonly pageWidth: number;
  hasMovedEnough: boolean;
}

const DEAD_ZONE = 6;
const MIN_SIDE = 432;
const KEY_STEP = 2;

/**
 * The bar between the chat and the workspace panel. It stands inside the element of the class "chat-page"; the panel
 * has the id "kvd-studio".
 */
export function ChatStudioSplitter({ className, studioWidth, onStudioWidthChange }: ChatStudioSplitterProps) {
  const bar = useRef<HTMLDivElement>(null);
  const drag = useRef<Drag>(null);
  const [isDragging, setIsDragging] = useState(false);

  const end = () => {
    drag.current = null;
    setIsDragging(false);
  };

  useEffect(() => {
    const page = bar.current?.closest('.chat-page');
    if (!isDragging || !page) return;
    page.classList.add('dragging');
    window.addEventListener('blur', end);
    return () => {
      page.classList.remove('dragging');
      window.removeEventListener('blur', end);
    };
  }, [isDragging]);

  const measure = () => {
    const page = bar.current?.closest('.chat-page');
    const studio = document.getElementById('kvd-studio');
    if (!page || !studio) return undefined;
    const pageWidth = page.getBoundingClientRect().width;
    return { pageWidth, startWidth: (studio.getBoundingClientRect().width / pageWidth) * 100 };
  };

  const setWidth = (percent: number, pageWidth: number) => {
    const studio = (percent * pageWidth) / 100;
    if (studio >= MIN_SIDE && pageWidth - studio >= MIN_SIDE) onStudioWidthChange(percent);
  };

  const press = (event: PointerEvent<HTMLDivElement>) => {
    const measured = event.button === 0 && measure();
    if (!measured) return;
    // All moves arrive here from now on, those over framed pages too.
    event.currentTarget.setPointerCapture(event.pointerId);
    drag.current = { ...measured, startX: event.clientX, hasMovedEnough: false };
    setIsDragging(true);
  };

  const move = (event: PointerEvent) => {
    const current = drag.current;
    if (!current) return;
    // The release was missed, for example because another window came to the front.
    if (event.buttons === 0) return end();
    const distance = event.clientX - current.startX;
    if (!current.hasMovedEnough && Math.abs(distance) < DEAD_ZONE) return;
    current.hasMovedEnough = true;
    setWidth(current.startWidth - (distance / current.pageWidth) * 100, current.pageWidth);
  };

  const handleKey = (event: KeyboardEvent) => {
    const step = { ArrowLeft: KEY_STEP, ArrowRight: -KEY_STEP }[event.key];
    const measured = step && measure();
    if (!measured) return;
    event.preventDefault();
    setWidth(measured.startWidth + step, measured.pageWidth);
  };

  return (
    <div
      ref={bar}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an hr holds no grip
      role="separator"
      aria-orientation="vertical"
      aria-label={t('resize_workspace_panel')}
      aria-valuenow={Math.round(studioWidth)}
      aria-valuemin={0}
      aria-valuemax={100}
      tabIndex={0}
      className={clsx('resizable-splitter', className, isDragging && 'dragging')}
      onMouseDown={(event) => event.preventDefault()}
      onPointerDown={press}
      onPointerMove={move}
      onLostPointerCapture={end}
      onKeyDown={handleKey}
    >
      <div className="splitter-grip" />
      <div className="splitter-handle" />
    </div>
  );
}
