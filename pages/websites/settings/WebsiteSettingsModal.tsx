import { useState } from 'react';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { closeDialog, type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import { deleteWebsite, setWatermark } from './change-website.ts';
import { CustomDomainList } from './CustomDomainList.tsx';
import { useWebsite, type WebsitePlace } from './website-place.ts';
import styles from './WebsiteSettingsModal.module.css';

/** What its owner can change about a published website. */
export default function WebsiteSettingsModal({ isOpen, request, close }: DialogProps<'websiteSettings'>) {
  const website = useWebsite(request);
  // A deleted one stays in view while the dialog fades out.
  const [shown, setShown] = useState(website);
  if (website && website !== shown) setShown(website);

  const askToDelete = () =>
    openDialog('confirm', {
      title: t('delete_website_title'),
      text: t('delete_website_desc'),
      act: async () => {
        const isDeleted = await deleteWebsite(request);
        if (isDeleted) closeDialog('websiteSettings');
        return isDeleted;
      },
    });

  return (
    <CustomModal
      open={isOpen && Boolean(website)}
      title={t('website_settings_title')}
      width={600}
      closeOnEscape
      onCancel={close}
    >
      {shown && (
        <ul className={styles.rows}>
          <SettingRow
            title={t('website_watermark')}
            text={t('website_watermark_desc')}
            info={t('website_watermark_info')}
          >
            <WatermarkSwitch key={shown.website_id} place={request} website={shown} />
          </SettingRow>
          <SettingRow
            title={t('website_custom_domain')}
            text={t('website_custom_domain_desc')}
            info={t('website_custom_domain_info')}
          >
            <Button variant="grayOutline" onClick={() => openDialog('connectDomain', request)}>
              {t('website_connect_custom_domain')}
            </Button>
          </SettingRow>
          <li>
            <CustomDomainList place={request} website={shown} />
          </li>
          <SettingRow title={t('delete_website_title')} text={t('delete_website_form_desc')}>
            <Button variant="redOutline" onClick={askToDelete}>
              {t('website_delete')}
            </Button>
          </SettingRow>
        </ul>
      )}
    </CustomModal>
  );
}

function WatermarkSwitch({ place, website }: { readonly place: WebsitePlace; readonly website: ChatWebsite }) {
  /** What the user wants, until the service has answered. */
  const [wanted, setWanted] = useState<boolean>();
  const change = async (isRemoved: boolean) => {
    setWanted(isRemoved);
    await setWatermark(place, isRemoved);
    setWanted(undefined);
  };
  return (
    <Switch
      aria-label={t('website_watermark')}
      checked={wanted ?? website.remove_watermark ?? false}
      onChange={(isRemoved) => wanted === undefined && void change(isRemoved)}
    />
  );
}
