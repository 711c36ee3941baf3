import { useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { ImageUploadService } from '#pages/core/uploads/image-upload-service.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import { useFocusAfterRemoval } from '#pages/ui/dialogs/use-focus-after-removal.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import type { ExpertConfigFormProps } from './ExpertConfigForm.tsx';
import styles from './ExpertIconField.module.css';

interface ExpertIconFieldProps extends Pick<ExpertConfigFormProps, 'onChange' | 'disabled'> {
  readonly name: string;
  readonly iconUrl?: string;
}

/** The picture of the expert; without one its first letter stands there. */
export function ExpertIconField({ name, iconUrl, onChange, disabled }: ExpertIconFieldProps) {
  const input = useRef<HTMLInputElement>(null);
  const [isUploading, setIsUploading] = useState(false);
  const isClosed = disabled || isUploading;
  const keepPlace = useFocusAfterRemoval(iconUrl ? 1 : 0);

  const upload = async (file: File) => {
    setIsUploading(true);
    try {
      onChange({ iconUrl: (await ImageUploadService.uploadImage(file)).fileUrl });
    } catch (error) {
      console.error('Failed to upload the icon:', error);
      toast.error(t('expert_icon_not_uploaded'));
    } finally {
      setIsUploading(false);
    }
  };
  return (
    <FormItem label={t('expert_config_icon_label')}>
      <div className={styles.field}>
        <Hint text={t('expert_icon_choose')}>
          <button
            type="button"
            aria-label={t('expert_icon_choose')}
            aria-disabled={isClosed}
            className={styles.icon}
            onClick={() => !isClosed && input.current?.click()}
          >
            {isUploading ? <Spinner size={24} /> : <Avatar name={name} iconUrl={iconUrl} size={64} />}
          </button>
        </Hint>
        {iconUrl && !isClosed && (
          <button
            type="button"
            aria-label={t('expert_icon_remove')}
            className={styles.remove}
            onClick={({ currentTarget }) => {
              keepPlace(currentTarget);
              onChange({ iconUrl: '' });
            }}
          >
            <SmallCloseIcon />
          </button>
        )}
        <input
          ref={input}
          type="file"
          accept="image/*"
          className={styles.picker}
          onChange={({ target }) => {
            const [file] = target.files ?? [];
            if (file) void upload(file);
            // The same picture can be picked again.
            target.value = '';
          }}
        />
      </div>
    </FormItem>
  );
}
