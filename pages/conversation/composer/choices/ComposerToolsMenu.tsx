import { ChatType } from '#contract/records/chat.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { isRegistered } from '#pages/core/registry.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { ToolBrowserIcon } from '#pages/icons/tool-kind-icons.tsx';
import { UtilitySlidersIcon } from '#pages/icons/utility-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/Dropdown.tsx';
import { Switch } from '#pages/ui/Switch.tsx';
import styles from './ComposerToolsMenu.module.css';

/** What the agent may use for the next message. */
export function ComposerToolsMenu() {
  const dispatch = useAppDispatch();
  const selected = useAppSelector(({ subAgent }) => subAgent.selectedSubAgents);
  const isOffered = useAppSelector(mayChooseTools);
  const hasProjectSettings = useAppSelector(
    ({ global }) => global.agentConfig?.sub_agent_mode?.enable_project_setting ?? false,
  );
  if (!isOffered) return null;

  const browserId = Number(serviceSettings().browserSubAgentId);
  const others = selected.filter(({ id }) => id !== browserId);
  const usesBrowser = others.length < selected.length;
  const switchBrowser = () => {
    const browser = { id: browserId, name: t('browser_expert_btn'), type: SubAgentType.BuildIn, description: '' };
    dispatch(subAgentActions.setSelectedSubAgents(usesBrowser ? others : [...others, browser]));
  };

  const menu: DropdownMenuItem[] = [
    {
      key: 'browser',
      label: <SwitchRow name={t('browser_expert_btn')} isOn={usesBrowser} />,
      icon: <ToolBrowserIcon />,
      autoClose: false,
      onClick: switchBrowser,
    },
  ];
  if (hasProjectSettings && isRegistered('dialog', 'projectSettings')) {
    menu.push({
      key: 'project',
      label: t('headline_project_settings'),
      icon: <SettingsIcon size={16} />,
      onClick: () => (isLoggedIn() ? openDialog('projectSettings') : openLogin()),
    });
  }
  return (
    <Dropdown menu={menu} placement="bottomLeft" iconSize={16} overlayClassName={styles.menu}>
      <button type="button" className={styles.trigger} aria-label={t('tools_menu')} title={t('tools_menu')}>
        <UtilitySlidersIcon />
      </button>
    </Dropdown>
  );
}

/** An expert brings its own tools. */
function mayChooseTools({ history, expert }: AppState): boolean {
  return history.chatType !== ChatType.Chat && expert.chatExpertIds.length === 0;
}

/** The row is the button; its switch only shows the state. */
function SwitchRow({ name, isOn }: { readonly name: string; readonly isOn: boolean }) {
  return (
    <span className={styles.row}>
      {name}
      <span className={styles.state}>{t(isOn ? 'switched_on' : 'switched_off')}</span>
      <span inert>
        <Switch size="small" checked={isOn} />
      </span>
    </span>
  );
}
