import { useState } from 'react';
import { ChatType } from '#contract/records/chat.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { McpIcon } from '#pages/icons/app-icons.tsx';
import { ModeSubAgentIcon } from '#pages/icons/chat-mode-icons.tsx';
import { BackChevronIcon, ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { ToolBrowserIcon } from '#pages/icons/tool-kind-icons.tsx';
import { UtilitySlidersIcon } from '#pages/icons/utility-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/Dropdown.tsx';
import { SwitchRow } from '#pages/ui/SwitchRow.tsx';
import { useConnectorItems } from './use-connector-items.tsx';
import { useSubAgentItems } from './use-sub-agent-items.tsx';
import styles from './ComposerToolsMenu.module.css';

type Page = 'main' | 'subAgents' | 'connectors';

/** What the agent may use for the next message. */
export function ComposerToolsMenu() {
  const isOffered = useAppSelector(mayChooseTools);
  const [page, setPage] = useState<Page>('main');
  const pages = {
    main: useMainItems(setPage),
    subAgents: [backRow('subAgents', t('sub_agent_btn'), setPage), ...useSubAgentItems()],
    connectors: [backRow('connectors', 'MCP', setPage), ...useConnectorItems()],
  };
  if (!isOffered) return null;
  return (
    <Dropdown
      menu={pages[page]}
      placement="bottomLeft"
      iconSize={16}
      overlayClassName={styles.menu}
      menuClassName={page === 'main' ? undefined : styles.page}
      onOpenChange={(isOpen) => isOpen && setPage('main')}
    >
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

function useMainItems(setPage: (page: Page) => void): readonly DropdownMenuItem[] {
  const chatType = useAppSelector(({ history }) => history.chatType);
  const labHasProject = useAppSelector(({ global }) => global.agentConfig?.sub_agent_mode?.enable_project_setting);
  const hasProject = chatType === ChatType.Agent || labHasProject;
  const items = [useBrowserItem()];
  if (chatType === ChatType.AgentLab) {
    items.push(pageRow('subAgents', t('sub_agent_btn'), <ModeSubAgentIcon />, setPage));
  }
  items.push(pageRow('connectors', 'MCP', <McpIcon />, setPage));
  if (hasProject) {
    items.push({
      key: 'project',
      label: t('headline_project_settings'),
      icon: <SettingsIcon size={16} />,
      onClick: () => (isLoggedIn() ? openDialog('projectSettings') : openLogin()),
    });
  }
  return items;
}

/** The built-in sub-agent that drives a browser. */
function useBrowserItem(): DropdownMenuItem {
  const dispatch = useAppDispatch();
  const selected = useAppSelector(({ subAgent }) => subAgent.selectedSubAgents);
  const id = Number(serviceSettings().browserSubAgentId);
  const others = selected.filter((one) => one.id !== id);
  const isOn = others.length < selected.length;
  const browser = { id, name: t('browser_expert_btn'), type: SubAgentType.BuildIn, description: '' };
  return {
    key: 'browser',
    label: <SwitchRow name={browser.name} isOn={isOn} />,
    icon: <ToolBrowserIcon />,
    autoClose: false,
    onClick: () => dispatch(subAgentActions.setSelectedSubAgents(isOn ? others : [...others, browser])),
  };
}

const pageRow = (page: Page, name: string, icon: React.ReactNode, setPage: (page: Page) => void): DropdownMenuItem => ({
  key: page,
  label: (
    <span className={styles.lead}>
      {name}
      <ChevronRightIcon />
    </span>
  ),
  icon,
  autoClose: false,
  onClick: () => setPage(page),
});

const backRow = (page: Page, name: string, setPage: (page: Page) => void): DropdownMenuItem => ({
  key: page,
  label: name,
  icon: <BackChevronIcon size={16} />,
  autoClose: false,
  onClick: () => setPage('main'),
});
