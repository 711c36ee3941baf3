import clsx from 'clsx';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { ModeSubAgentIcon } from '#pages/icons/chat-mode-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useBrowserItem } from '../choices/use-browser-item.tsx';
import { useSubAgentItems } from '../choices/use-sub-agent-items.tsx';
import tools from './CompactTools.module.css';
import styles from './SubAgentDropdown.module.css';

/** The sub-agents of the next message. The button names the one that is chosen, or counts them. */
export function SubAgentDropdown() {
  const dispatch = useAppDispatch();
  const selected = useAppSelector(({ subAgent }) => subAgent.selectedSubAgents);
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  const menu = [useBrowserItem(), ...useSubAgentItems()];
  const hasSelection = selected.length > 0;
  const name = selected.length > 1 ? t('sub_agents_count', selected.length) : selected[0]?.name || t('sub_agent_btn');
  return (
    <span className={styles.choice}>
      <Dropdown menu={menu} placement="bottomLeft" iconSize={16}>
        <button type="button" className={clsx(tools.trigger, hasSelection && styles.selected)}>
          {!hasSelection && <ModeSubAgentIcon />}
          {name}
        </button>
      </Dropdown>
      {hasSelection && !hasChat && (
        <IconButton label={t('sub_agents_clear')} onClick={() => dispatch(subAgentActions.clearSelectedSubAgents())}>
          <SmallCloseIcon />
        </IconButton>
      )}
    </span>
  );
}
