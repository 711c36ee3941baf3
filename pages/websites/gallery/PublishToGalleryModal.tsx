import { Form } from 'antd';
import { useState } from 'react';
import { GalleryCardType } from '#contract/records/gallery-codes.ts';
import { t } from '#pages/base/translate.ts';
import { SettingsSection } from '#pages/account/settings/settings-section.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { EditIcon } from '#pages/icons/action-icons.tsx';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { FormFooter } from '#pages/ui/dialogs/FormFooter.tsx';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';
import { IframeDisplay } from '../preview/IframeDisplay.tsx';
import { projectOfChat } from './project-of-chat.ts';
import { publishProject } from './publish-project.ts';
import styles from './PublishToGalleryModal.module.css';
import { ShowcaseCard } from './ShowcaseCard.tsx';

interface Choices {
  /** As it is typed; the chat's own until then. */
  readonly title?: string;
  readonly isRemixable: boolean;
}

/** Shows the open task's project to everybody. */
export default function PublishToGalleryModal({ isOpen, request, close }: DialogProps<'publish'>) {
  const { data: project } = useLoaded(() => projectOfChat(appStore.getState(), request.chatId), [request]);
  const socialMediaUrl = useAppSelector(({ user }) => user.subUserSocialMediaUrl);
  const [choices, setChoices] = useOpeningState<Choices>(request, () => ({ isRemixable: true }));
  const [isPublishing, setIsPublishing] = useState(false);
  const title = choices.title ?? project?.title ?? '';

  const publish = async () => {
    if (!project || isPublishing) return;
    setIsPublishing(true);
    const isPublished = await publishProject(
      request.chatId,
      { ...project, title: title || project.title },
      choices.isRemixable,
    );
    setIsPublishing(false);
    if (isPublished) close();
  };
  const editLink = () => openDialog('settings', { type: SettingsSection.Account });

  return (
    <CustomModal open={isOpen} title={t('publish_to_gallery')} width={630} closeOnEscape onCancel={close}>
      <Form layout="vertical" onFinish={() => void publish()}>
        <div className={styles.preview}>
          <ShowcaseCard
            disabled
            index={0}
            galleryType={GalleryCardType.Gallery}
            item={{ ...project, title, social_media_url: socialMediaUrl }}
            cover={project?.website_url && <IframeDisplay src={project.website_url} border={false} rounded={false} />}
          />
        </div>
        <FormItem
          label={t('publish_to_gallery_title')}
          htmlFor="gallery-title"
          required
          validateStatus={choices.title === '' ? 'error' : undefined}
          help={choices.title === '' ? t('publish_to_gallery_title_required') : undefined}
        >
          <Input
            id="gallery-title"
            aria-required
            value={title}
            onChange={({ target }) => setChoices({ ...choices, title: target.value })}
          />
        </FormItem>
        {!isChinaEdition() && (
          <FormItem label={t('account_social_media_link')} tooltip={t('publish_to_gallery_social_media_link_tip')}>
            <div className={styles.link}>
              <span>{socialMediaUrl || t('no_social_media_link')}</span>
              <IconButton tip={t('go_to_edit')} onClick={editLink}>
                <EditIcon size={16} />
              </IconButton>
            </div>
          </FormItem>
        )}
        <Checkbox
          checked={choices.isRemixable}
          onChange={({ target }) => setChoices({ ...choices, isRemixable: target.checked })}
        >
          {t('publish_to_gallery_remixable')}
        </Checkbox>
        <FormFooter
          cancelText={t('publish_to_gallery_cancel')}
          saveText={t('publish_to_gallery_publish')}
          isSaving={isPublishing}
          isDisabled={!project}
          onCancel={close}
          onSave={() => void publish()}
        />
      </Form>
    </CustomModal>
  );
}
