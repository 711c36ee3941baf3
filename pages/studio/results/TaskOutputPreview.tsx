import type { ReactNode } from 'react';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { type FinalDisplay, type FinalDisplayItem, FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { useFileMessageActions } from '#pages/chat/results/use-file-message-actions.ts';
import { FileViewer } from '#pages/content/files/FileViewer.tsx';
import { openUrl } from '#pages/core/open-url.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { OpenInNewWindowIcon } from '#pages/icons/action-icons.tsx';
import { FileDownloadAllIcon } from '#pages/icons/file-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { EditButton } from '#pages/ui/buttons/EditButton.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SegmentedButton } from '#pages/ui/tabs/SegmentedButton.tsx';
import { IframeDisplay } from '#pages/websites/preview/IframeDisplay.tsx';
import { useAppliedWatermark } from '#pages/websites/use-applied-watermark.ts';
import { useCurrentWebsite } from '#pages/websites/use-current-website.ts';
import { usePageTitle } from '#pages/websites/use-page-title.ts';
import { useSlideEditorEntry } from '#pages/slides/export/use-slide-editor-entry.ts';
import { usePptExport } from '#pages/slides/export/use-ppt-export.ts';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import styles from './TaskOutputPreview.module.css';
import { Download } from './TaskFolderTree.tsx';
import { useRunning } from './use-running.ts';

/** What a finished task was for: its website, its slides or its report. */
export function TaskOutputPreview() {
  const display = useAppSelector(({ history }) => history.finalDisplay);
  if (!display) return null;
  return display.type === FinalDisplayType.DeployUrl ? <Website display={display} /> : <Report display={display} />;
}

function Website({ display }: { readonly display: FinalDisplay }) {
  const currentChatId = useAppSelector(({ history }) => history.currentChatId);
  const { currentWebsite } = useCurrentWebsite(currentChatId, display);
  const deck = usePptExport({ isDeployUrl: true, currentWebsite, currentChatId });
  const { handleWebEditMode } = useSlideEditorEntry({ ...deck, currentChatId, currentWebsite });
  const mayEdit = useAppSelector(({ global }) => global.agentConfig?.enable_second_edit ?? false);
  const address = display.text || currentWebsite?.connect_domains?.[0]?.domain || '';
  const { title } = usePageTitle(address);
  const hasNoWatermark = useAppliedWatermark(currentWebsite?.remove_watermark);
  const exports = [
    { key: 'pptx', label: t('ppt_export'), onClick: () => void deck.handleExportPPT() },
    { key: 'pdf', label: t('pdf_export'), onClick: () => void deck.handlePptExportPdf() },
  ];
  return (
    <ToolCallBaseWrapper
      title={
        <Header display={display} name={title || address}>
          {deck.isPPTV2 && mayEdit && <EditButton tooltip={t('web_edit_mode')} onClick={handleWebEditMode} />}
          <IconButton tip={t('open_in_new_window')} onClick={() => openUrl(address)}>
            <OpenInNewWindowIcon />
          </IconButton>
          {deck.isPPTV2 && (
            <Dropdown menu={exports}>
              <IconButton label={t('ppt_export')}>
                <FileDownloadAllIcon />
              </IconButton>
            </Dropdown>
          )}
        </Header>
      }
    >
      {deck.pptSlidesPath.length > 0 ? (
        <div className={styles.slides}>
          {deck.pptSlidesPath.map((slide) => (
            <IframeDisplay key={`${slide} ${hasNoWatermark}`} src={`${address.replace(/\/$/, '')}/${slide}`} />
          ))}
        </div>
      ) : (
        <IframeDisplay key={`${address} ${hasNoWatermark}`} src={address} fullHeight />
      )}
    </ToolCallBaseWrapper>
  );
}

function Report({ display }: { readonly display: FinalDisplay }) {
  const { url, fileName, text } = display;
  const { isRunning, run } = useRunning();
  return (
    <ToolCallBaseWrapper
      title={
        <Header display={display} name={baseName(fileName)}>
          <Download
            isRunning={isRunning(url)}
            onStart={() => void run(url, () => downloadTaskFile(url, baseName(fileName)))}
          />
        </Header>
      }
    >
      <FileViewer key={url} file={{ file_name: fileName, file_url: url, file_text: text || undefined }} />
    </ToolCallBaseWrapper>
  );
}

interface HeaderProps {
  readonly display: FinalDisplay;
  readonly name: string;
  readonly children: ReactNode;
}

const keyOf = ({ type, text, file_url }: FinalDisplayItem) =>
  type === FinalDisplayType.DeployUrl ? text || type : file_url;

/** Its name, the other results of the same delivery, and what can be done with it. */
function Header({ display, name, children }: HeaderProps) {
  const { handleFinalDisplaySwitch } = useFileMessageActions();
  const { list, type, text, url } = display;
  return (
    <div className={styles.header}>
      <span className={styles.name} title={name}>
        {name}
      </span>
      {list.length > 1 && (
        <SegmentedButton
          value={type === FinalDisplayType.DeployUrl ? text : url}
          options={list.map((item) => ({ value: keyOf(item), label: labelOf(item) }))}
          onChange={(key) => void handleFinalDisplaySwitch(key, list)}
        />
      )}
      {children}
    </div>
  );
}

function labelOf({ type, file_name }: FinalDisplayItem): ReactNode {
  if (type === FinalDisplayType.DeployUrl) return t('website_tag_tab');
  const kind = getFileType(file_name);
  return (
    <>
      {kind.toUpperCase()}
      {kind === FileType.PPT && <small className={styles.beta}>{t('beta')}</small>}
    </>
  );
}
