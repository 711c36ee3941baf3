import type { ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import {
  ContributeIcon,
  FeedbackGroupIcon,
  StatusDiscordIcon,
  StatusDownloadIcon,
} from '#pages/icons/account-icons.tsx';
import { DocsIcon } from '#pages/icons/app-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SignInButton } from './SignInButton.tsx';
import styles from './TopBarLinks.module.css';

/** The way in, and the ways out to the rest of the site and its people. */
export default function TopBarLinks() {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const groupCode = useAppSelector(({ global }) => global.agentConfig?.wechat_qrcode);
  const { docs, builderProgram, community, download, downloadCode } = siteLinks();
  return (
    <div className={styles.links}>
      {!isLogin && <SignInButton />}
      <TopBarLink label={t('docs_name')} address={docs}>
        <DocsIcon />
      </TopBarLink>
      <TopBarLink label={t('contribute_btn')} address={builderProgram}>
        <ContributeIcon />
      </TopBarLink>
      {isChinaEdition() ? (
        <TopBarLink label={t('scan_to_join_feedback_group')} address={groupCode} code={groupCode}>
          <FeedbackGroupIcon />
        </TopBarLink>
      ) : (
        <TopBarLink label="Discord" address={community}>
          <StatusDiscordIcon />
        </TopBarLink>
      )}
      <TopBarLink label={t('download')} address={download} code={downloadCode} invitation={t('scan_to_download_app')}>
        <span className={styles.named}>
          <StatusDownloadIcon />
          {t('download')}
        </span>
      </TopBarLink>
    </div>
  );
}

interface TopBarLinkProps {
  readonly label: string;
  /** Without one there is no link. */
  readonly address?: string;
  /** A picture that leads a phone there. */
  readonly code?: string;
  /** What the picture is for, where the label does not say it. */
  readonly invitation?: string;
  readonly children: ReactNode;
}

function TopBarLink({ label, address, code, invitation = label, children }: TopBarLinkProps) {
  if (!address) return null;
  const tip = code ? (
    <figure className={styles.code}>
      <img src={code} alt="" width={200} height={200} />
      <figcaption>{invitation}</figcaption>
    </figure>
  ) : (
    label
  );
  return (
    <IconButton
      tip={tip}
      label={label}
      // The picture is wide, and the links end at the edge of the window.
      placement={code ? 'bottomRight' : 'bottom'}
      className={styles.link}
      onClick={() => openUrl(address)}
    >
      {children}
    </IconButton>
  );
}
