import clsx from 'clsx';
import { type ReactNode, useState } from 'react';
import { useNavigate } from 'react-router';
import { GalleryCardType } from '#contract/records/gallery-codes.ts';
import type { GalleryItem } from '#contract/records/gallery.ts';
import { t } from '#pages/base/translate.ts';
import { smallerPicture } from '#pages/base/addresses/web-address.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { QuoteMarkIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { remixProject } from './remix-project.ts';
import styles from './ShowcaseCard.module.css';

interface ShowcaseCardProps {
  readonly item: Partial<GalleryItem>;
  /** Its place in the list: the first pictures load at once. */
  readonly index: number;
  readonly galleryType: GalleryCardType;
  /** It only shows the project. */
  readonly disabled?: boolean;
  /** Takes the place of the picture. */
  readonly cover?: ReactNode;
}

const AT_ONCE = 8;
const COVER_WIDTH = 490;

/** A published project. */
export function ShowcaseCard({ item, index, galleryType, disabled = false, cover }: ShowcaseCardProps) {
  const navigate = useNavigate();
  const { title, cover_url: picture, share_id: shareId, social_media_url: social, campaign } = item;
  const isRemix = galleryType === GalleryCardType.Remix;
  const count = isRemix ? item.remix_count : item.view_count;
  const openDetail = shareId ? () => openUrl(`${siteLinks().site}/share/${encodeURIComponent(shareId)}`) : undefined;

  const [isRemixing, setIsRemixing] = useState(false);
  const remix = async () => {
    if (isRemixing) return;
    setIsRemixing(true);
    await remixProject(item, navigate);
    setIsRemixing(false);
  };

  const name = <span className={clsx(styles.title, campaign && styles.single)}>{title}</span>;

  return (
    <article className={styles.card}>
      <div className={styles.cover}>
        {cover ??
          (picture ? (
            <img src={smallerPicture(picture, COVER_WIDTH)} alt={title} loading={index < AT_ONCE ? 'eager' : 'lazy'} />
          ) : (
            <div className={styles.words}>
              <QuoteMarkIcon />
              <p>{item.description}</p>
            </div>
          ))}
        {campaign && <span className={styles.campaign}>{campaign}</span>}
        {!disabled && (
          <div className={styles.actions}>
            <Button variant="white" onClick={openDetail}>
              {t('showcase_detail_action')}
            </Button>
            {isRemix && (
              <Button variant="white" loading={isRemixing} onClick={() => void remix()}>
                {t('showcase_remix_action')}
              </Button>
            )}
          </div>
        )}
      </div>
      <h3 className={styles.heading}>
        {openDetail ? (
          <button type="button" onClick={openDetail}>
            {name}
          </button>
        ) : (
          name
        )}
      </h3>
      <footer className={styles.footer}>
        {social ? (
          <button type="button" className={styles.creator} onClick={() => openUrl(social)}>
            @{item.user_name}
          </button>
        ) : (
          <span className={styles.creator}>@{item.user_name}</span>
        )}
        {count ? t(isRemix ? 'showcase_remix_count' : 'showcase_gallery_count', count) : ''}
      </footer>
    </article>
  );
}
