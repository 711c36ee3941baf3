import { t } from '#pages/base/translate.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import styles from './TermsNotice.module.css';

/** What whoever signs in agrees to. */
export function TermsNotice() {
  const { terms, privacy } = siteLinks();
  return (
    <p className={styles.terms}>
      {t('by_signing_in_you_agree')}{' '}
      <a href={terms} target="_blank" rel="noopener noreferrer">
        {t('term_of_service')}
      </a>
      <br />
      {t('and')}{' '}
      <a href={privacy} target="_blank" rel="noopener noreferrer">
        {t('privacy_policy')}
      </a>
    </p>
  );
}
