import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { CopyIcon } from '#pages/icons/action-icons.tsx';
import { UidLabelIcon } from '#pages/icons/app-icons.tsx';
import { IconTooltip } from '#pages/ui/hints/IconTooltip.tsx';
import { WorkspaceSwitcher } from './WorkspaceSwitcher.tsx';
import styles from './AccountHeader.module.css';

interface AccountHeaderProps {
  readonly hasTeamGuide: boolean;
  /** Another workspace was chosen. */
  readonly onSwitch: () => void;
}

/** Stands above the entries of the account menu: the user's id, which support asks for, and the workspace. */
export function AccountHeader({ hasTeamGuide, onSwitch }: AccountHeaderProps) {
  const userId = useAppSelector(({ user }) => user.realUserID);
  return (
    <div className={styles.header}>
      <button
        type="button"
        className={styles.id}
        aria-label={t('copy_user_id', userId)}
        onClick={() => void copyText({ content: userId })}
      >
        <UidLabelIcon />
        <span className={styles.number}>{userId}</span>
        <span className={styles.copy}>
          <CopyIcon />
        </span>
      </button>
      <IconTooltip
        open={hasTeamGuide}
        placement="right"
        offset={20}
        tooltipText={<TeamGuide />}
        // A closed menu isn't drawn anew: only inside of it does the hint go with it.
        getPopupContainer={(anchor) => anchor.closest<HTMLElement>('.ant-dropdown') ?? document.body}
      >
        <div>
          <WorkspaceSwitcher onSwitch={onSwitch} />
        </div>
      </IconTooltip>
    </div>
  );
}

const TeamGuide = () => (
  <output className={styles.guide}>
    <span>{t('you_switched_to_a_team_account')}</span>
    <span className={styles.advice}>{t('you_can_switch_accounts_in_the_menu')}</span>
  </output>
);
