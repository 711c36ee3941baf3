import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { CodeCopyIcon, DownloadIcon } from '#pages/icons/action-icons.tsx';
import { EnterFullscreenIcon, ExitFullscreenIcon, ZoomInIcon, ZoomOutIcon } from '#pages/icons/viewer-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';
import type { DiagramPicture } from './draw-diagram.ts';
import { savePng, saveSource, saveSvg } from './save-diagram.ts';

export type DiagramView = 'graph' | 'code';

interface DiagramToolbarProps {
  readonly code: string;
  readonly picture?: DiagramPicture;
  readonly view: DiagramView;
  /** Whether there is nothing but the source yet. */
  readonly isDisabled: boolean;
  readonly isFull: boolean;
  readonly onView: (view: DiagramView) => void;
  readonly onZoom: (by: number) => void;
  readonly onFull: () => void;
}

const ZOOM_STEP = 0.2;

export function DiagramToolbar(props: DiagramToolbarProps) {
  const { code, picture, view, isDisabled, isFull, onView, onZoom, onFull } = props;
  const { isDark } = useThemeMode();
  const downloads = [
    { key: 'svg', label: t('download_svg'), disabled: !picture, onClick: () => picture && saveSvg(picture) },
    {
      key: 'png',
      label: t('download_png'),
      disabled: !picture,
      onClick: () => picture && void savePng(picture, isDark),
    },
    { key: 'code', label: t('download_code'), onClick: () => saveSource(code) },
  ];
  return (
    <div className="mermaid-block-tabs" data-screenshot-ignore="true">
      <Segmented<DiagramView>
        size="small"
        value={view}
        disabled={isDisabled}
        options={[
          { value: 'graph', label: t('mermaid_graph') },
          { value: 'code', label: t('mermaid_code') },
        ]}
        onChange={onView}
      />
      <span className="mermaid-block-space" />
      <IconButton label={t('zoom_in')} disabled={view === 'code'} onClick={() => onZoom(ZOOM_STEP)}>
        <ZoomInIcon size={16} />
      </IconButton>
      <IconButton label={t('zoom_out')} disabled={view === 'code'} onClick={() => onZoom(-ZOOM_STEP)}>
        <ZoomOutIcon size={16} />
      </IconButton>
      <IconButton label={t(isFull ? 'exit_fullscreen' : 'fullscreen')} onClick={onFull}>
        {isFull ? <ExitFullscreenIcon size={16} /> : <EnterFullscreenIcon size={16} />}
      </IconButton>
      <IconButton label={t('base_copy')} onClick={() => void copyText({ content: code })}>
        <CodeCopyIcon />
      </IconButton>
      <Dropdown menu={downloads} placement="bottomRight">
        <button type="button" aria-label={t('download')} className="mermaid-block-download">
          <DownloadIcon />
          <span>{t('download')}</span>
        </button>
      </Dropdown>
    </div>
  );
}
