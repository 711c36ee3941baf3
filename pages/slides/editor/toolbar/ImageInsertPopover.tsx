import { useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { InsertPictureIcon } from '#pages/icons/slide-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import styles from './PPTToolbar.module.css';
import { ToolbarPanel } from './ToolbarPanel.tsx';

const UPLOAD_NOTICE_SECONDS = 60;

/** Adds a picture: a file of the user's, or one from the web. */
export function ImageInsertPopover({ onInsert }: { readonly onInsert: (address: string) => void }) {
  const [isOpen, setIsOpen] = useState(false);
  const [address, setAddress] = useState('');
  const chooser = useRef<HTMLInputElement>(null);

  const upload = async (file: File | undefined) => {
    if (!file?.type.startsWith('image/')) {
      if (file) toast.error(t('ppt_only_image_files_supported'));
      return;
    }
    toast.loading(t('wait_for_file_upload'), UPLOAD_NOTICE_SECONDS);
    try {
      const { ImageUploadService } = await import('#pages/core/uploads/image-upload-service.ts');
      const { fileUrl } = await ImageUploadService.uploadImage(file);
      toast.clear();
      onInsert(fileUrl);
      setIsOpen(false);
    } catch (error) {
      console.error('Image upload failed:', error);
      toast.clear();
      toast.error(t('toast_upload_fail'));
    }
  };
  const confirm = () => {
    if (!address.trim()) return;
    onInsert(address.trim());
    setAddress('');
    setIsOpen(false);
  };

  return (
    <ToolbarPanel tip={t('ppt_insert_image_tip')} icon={<InsertPictureIcon />} open={isOpen} onOpenChange={setIsOpen}>
      <h3 className={styles.heading}>{t('ppt_insert_image_title')}</h3>
      <button
        type="button"
        className={styles.upload}
        onClick={() => chooser.current?.click()}
        onDragOver={(event) => event.preventDefault()}
        onDrop={(event) => {
          event.preventDefault();
          void upload(event.dataTransfer.files[0]);
        }}
      >
        <InsertPictureIcon />
        {t('ppt_upload_image')}
      </button>
      <input
        ref={chooser}
        type="file"
        accept="image/*"
        hidden
        onChange={({ target }) => {
          void upload(target.files?.[0]);
          target.value = '';
        }}
      />
      <p className={styles.or}>{t('ppt_or_divider')}</p>
      <Input
        aria-label={t('ppt_insert_image_url_placeholder')}
        placeholder={t('ppt_insert_image_url_placeholder')}
        value={address}
        onChange={({ target }) => setAddress(target.value)}
        onPressEnter={confirm}
      />
      <div className={styles.buttons}>
        <Button variant="gray" onClick={() => setIsOpen(false)}>
          {t('ppt_cancel')}
        </Button>
        <Button variant="black" disabled={!address.trim()} onClick={confirm}>
          {t('ppt_confirm')}
        </Button>
      </div>
    </ToolbarPanel>
  );
}
