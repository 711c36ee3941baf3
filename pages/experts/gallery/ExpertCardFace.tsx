import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { t, textOrKey } from '#pages/base/translate.ts';
import { PanelLockIcon } from '#pages/icons/panel-icons.tsx';
import { UtilityDraftIcon, UtilityEyeIcon } from '#pages/icons/utility-icons.tsx';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import styles from './ExpertCardFace.module.css';

interface ExpertCardFaceProps {
  readonly expert: Expert;
  /** One of the user's own shows who can use it, any other who made it. */
  readonly isMine: boolean;
  readonly hasTags?: boolean;
}

/** An expert on a card, in the gallery and on the start screen. */
export function ExpertCardFace({ expert, isMine, hasTags = false }: ExpertCardFaceProps) {
  const { name, description, view_count: views = 0, creator_name: creator, featured_tags: tags = [] } = expert;
  return (
    <>
      <span className={styles.top}>
        <Avatar name={name} iconUrl={expert.icon_url} />
        {hasTags &&
          tags.map((tag) => (
            <span key={tag} className={styles.tag}>
              {textOrKey(tag)}
            </span>
          ))}
      </span>
      <strong className={styles.name}>{name || '-'}</strong>
      <span className={styles.description}>{description || '-'}</span>
      <span className={styles.footer}>
        <span className={styles.reach}>
          {isMine ? <Reach visibility={expert.publish_status} /> : t('expert_by', creator || t('brand_name'))}
        </span>
        {views > 0 && expert.publish_status === ExpertVisibility.Published && `${views} ${t('expert_views_count')}`}
      </span>
    </>
  );
}

/** Who can use it. */
function Reach({ visibility = ExpertVisibility.Draft }: { readonly visibility?: ExpertVisibility }) {
  if (visibility === ExpertVisibility.Private) {
    return (
      <>
        <PanelLockIcon />
        {t('expert_visibility_only_me')}
      </>
    );
  }
  const isPublished = visibility === ExpertVisibility.Published;
  return (
    <>
      {isPublished ? <UtilityEyeIcon isVisible size={14} /> : <UtilityDraftIcon size={14} />}
      {t(isPublished ? 'expert_publish_option_store' : 'create_expert_tab_draft')}
    </>
  );
}
