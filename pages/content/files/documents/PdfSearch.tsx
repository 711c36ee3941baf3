import { FindState } from 'pdfjs-dist/web/pdf_viewer.mjs';
import { useEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { Icon } from '#pages/icons/Icon.tsx';
import type { PdfView } from './pdf-view.ts';

interface Hits {
  readonly current: number;
  readonly total: number;
}
interface FindNews {
  readonly matchesCount: Hits;
  readonly state?: number;
}

export function PdfSearch({ pdf: { eventBus } }: { readonly pdf: PdfView }) {
  const field = useRef<HTMLInputElement>(null);
  const [query, setQuery] = useState('');
  const [hits, setHits] = useState<Hits>();

  useEffect(() => {
    const count = ({ matchesCount, state }: FindNews) => {
      if (state !== FindState.PENDING) setHits(matchesCount);
    };
    const open = (event: KeyboardEvent) => {
      if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'f') return;
      event.preventDefault();
      field.current?.select();
    };
    eventBus.on('updatefindmatchescount', count);
    eventBus.on('updatefindcontrolstate', count);
    addEventListener('keydown', open);
    return () => {
      eventBus.off('updatefindmatchescount', count);
      eventBus.off('updatefindcontrolstate', count);
      removeEventListener('keydown', open);
    };
  }, [eventBus]);

  const find = (text: string, type: '' | 'again' = '', findPrevious = false) => {
    if (text !== query) setHits(undefined);
    setQuery(text);
    eventBus.dispatch('find', { source: field, type, query: text, highlightAll: true, findPrevious });
  };
  return (
    <search className="pdf-search">
      <input
        ref={field}
        type="text"
        aria-label={t('pdf_search')}
        placeholder={t('pdf_search')}
        value={query}
        onChange={(event) => find(event.target.value)}
        onKeyDown={(event) => {
          if (event.nativeEvent.isComposing) return;
          if (event.key === 'Enter') find(query, 'again', event.shiftKey);
          if (event.key === 'Escape') find('');
        }}
      />
      <output>{query && hits && (hits.total ? `${hits.current} / ${hits.total}` : t('pdf_search_none'))}</output>
      {query && hits && hits.total > 1 && (
        <span className="pdf-buttons">
          <button type="button" title={t('pdf_search_previous')} onClick={() => find(query, 'again', true)}>
            <Icon box={20} size={16} lines="M6 15l6-6 6 6" />
          </button>
          <button type="button" title={t('pdf_search_next')} onClick={() => find(query, 'again')}>
            <Icon box={20} size={16} lines="M6 9l6 6 6-6" />
          </button>
        </span>
      )}
    </search>
  );
}
