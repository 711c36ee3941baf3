import { t } from '#pages/base/translate.ts';
import { deliveredFile } from '#pages/content/deliverables/deliverable.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { OpenInNewWindowIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { IframeDisplay } from '#pages/websites/preview/IframeDisplay.tsx';
import { FilePage } from '../files/FilePage.tsx';
import { ToolCallBaseWrapper } from '../steps/frame/ToolCallBaseWrapper.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import { AudioPlaylistPlayer } from './AudioPlaylistPlayer.tsx';
import styles from './DeliverablePreviewTab.module.css';
import { DeliveryThumbnails } from './DeliveryThumbnails.tsx';

/** Something that the agent has delivered, and the way to the others of its kind. */
export default function DeliverablePreviewTab({ isVisible }: PanelTabProps) {
  const dispatch = useAppDispatch();
  const delivery = useAppSelector(({ studio }) => studio.delivery);
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  if (!delivery || !chatId) return <p className={styles.empty}>{t('file_preview_no_file')}</p>;

  const { deliverAssetsFileType: kind, fileList, filePath } = delivery;
  const files = fileList.map((path) => ({ ...deliveredFile(chatId, path), file_path: path }));
  const shown = files.find(({ file_path: path }) => path === filePath) ?? files[0]!;
  const show = (path: string) => void dispatch(studioActions.showDelivery({ ...delivery, filePath: path }));
  if (kind === 'web') return <Website address={shown.file_url} />;
  if (kind === 'music') return <AudioPlaylistPlayer files={files} shown={shown} onShow={show} isVisible={isVisible} />;
  return (
    <FilePage file={shown}>
      {kind !== 'text' && files.length > 1 && (
        <DeliveryThumbnails files={files} shown={shown} isVideo={kind === 'video'} onShow={show} />
      )}
    </FilePage>
  );
}

function Website({ address }: { readonly address: string }) {
  const { host } = new URL(address);
  return (
    <ToolCallBaseWrapper
      title={
        <div className={styles.header}>
          <span className={styles.host} title={address}>
            {host}
          </span>
          <IconButton tip={t('open_in_new_window')} onClick={() => openUrl(address)}>
            <OpenInNewWindowIcon />
          </IconButton>
        </div>
      }
    >
      <IframeDisplay key={address} src={address} fullHeight />
    </ToolCallBaseWrapper>
  );
}
