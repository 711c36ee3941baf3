import clsx from 'clsx';
import { useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { DialogLayer } from '#pages/ui/dialogs/DialogLayer.tsx';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';
import { CodeBlock } from '../code/CodeBlock.tsx';
import { DiagramArea } from './DiagramArea.tsx';
import { IN_THE_MIDDLE, zoom } from './diagram-place.ts';
import { DiagramToolbar, type DiagramView } from './DiagramToolbar.tsx';
import { useDiagram } from './use-diagram.ts';
import './MermaidBlock.css';

interface MermaidBlockProps {
  readonly code: string;
  /** Whether more of the text may follow. */
  readonly isOpen?: boolean;
}

/** A diagram that can be moved, zoomed and saved, and its source. */
export function MermaidBlock({ code, isOpen = false }: MermaidBlockProps) {
  const { isDark } = useThemeMode();
  const block = useRef<HTMLDivElement>(null);
  const { picture, hasFailed } = useDiagram(code, isDark, isOpen, block);
  const [chosen, setChosen] = useState<DiagramView>();
  const [place, setPlace] = useState(IN_THE_MIDDLE);
  const [isFull, setIsFull] = useState(false);
  // A source that was seen growing stays until the picture is there.
  const [hasGrown] = useState(isOpen);
  const hasOnlySource = isOpen || (hasGrown && !picture && !hasFailed);
  const view = hasOnlySource ? 'code' : (chosen ?? (hasFailed ? 'code' : 'graph'));

  const draw = (isInDialog: boolean) => (
    <>
      <DiagramToolbar
        code={code}
        picture={picture}
        view={view}
        isDisabled={hasOnlySource}
        isFull={isInDialog}
        onView={setChosen}
        onZoom={(by) => setPlace((last) => zoom(last, last.scale + by))}
        onFull={() => setIsFull(!isInDialog)}
      />
      <div
        className={clsx(
          'mermaid-block-content',
          chosen !== 'code' && !isInDialog && 'of-fixed-height',
          hasOnlySource && 'growing',
        )}
      >
        {view === 'code' ? (
          <CodeBlock>{code}</CodeBlock>
        ) : picture ? (
          <DiagramArea picture={picture} place={place} isFull={isInDialog} onChange={setPlace} />
        ) : (
          <div className="mermaid-graph">
            {hasFailed ? t('mermaid_failed') : <span className="mermaid-loading">{t('mermaid_loading')}</span>}
          </div>
        )}
      </div>
    </>
  );

  return (
    <div ref={block} className="mermaid-block-wrapper">
      {draw(false)}
      {isFull && (
        <DialogLayer
          isOpen
          layer="dialog"
          label={t('mermaid_graph')}
          maskClassName="mermaid-block-mask"
          onEscape={() => setIsFull(false)}
        >
          <div className="mermaid-block-full">{draw(true)}</div>
        </DialogLayer>
      )}
    </div>
  );
}
