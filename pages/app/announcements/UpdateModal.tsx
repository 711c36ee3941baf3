import type { UpdateModalConfig } from '#contract/records/agent-config.ts';
import { t } from '#pages/base/translate.ts';
import SafeMarkup from '#pages/content/pictures/SafeMarkup.tsx';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { SignInLogoIcon } from '#pages/icons/product-logos.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CloseIconButton } from '#pages/ui/buttons/CloseIconButton.tsx';
import { MobileFullScreenModal } from '#pages/ui/dialogs/MobileFullScreenModal.tsx';
import styles from './UpdateModal.module.css';

interface UpdateModalProps {
  readonly update: UpdateModalConfig;
  readonly isOpen: boolean;
  readonly close: () => void;
}

/** What is new in the application. */
export default function UpdateModal({ update, isOpen, close }: UpdateModalProps) {
  const hasShowCases = useAppSelector(({ global }) => global.agentConfig?.show_cases_list_modal?.enable === true);
  const { title = '', title_tags: tags = [], title_tag: tag, side_pic_svg: picture, height = 570 } = update;
  const go = () => {
    close();
    if (hasShowCases) openDialog('showCases');
  };
  return (
    <MobileFullScreenModal
      open={isOpen}
      isTransparent
      showCloseBtn={false}
      onClose={close}
      label={title}
      className={styles.backdrop}
      contentClassName={styles.place}
    >
      <div className={styles.box} style={{ maxHeight: height }}>
        {picture ? (
          <SafeMarkup isDrawing markup={picture} className={styles.side} />
        ) : (
          <div className={styles.side}>
            <SignInLogoIcon />
          </div>
        )}
        <div className={styles.main}>
          <header className={styles.header}>
            <div className={styles.headline}>
              {(tags.length > 0 || !tag ? tags : [tag]).map((name) => (
                <span key={name} className={styles.tag}>
                  {name}
                </span>
              ))}
              <h2 className={styles.title}>{title}</h2>
            </div>
            <CloseIconButton onClick={close} />
          </header>
          <SafeMarkup markup={update.content ?? ''} className={styles.content} />
          <Button variant="black" className={styles.action} onClick={go}>
            {update.bottom_btn_text || t('update_start')}
          </Button>
        </div>
      </div>
    </MobileFullScreenModal>
  );
}
