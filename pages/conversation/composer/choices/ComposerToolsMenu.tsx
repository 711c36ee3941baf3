import { useRef, useState } from 'react';
import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchAddedServers } from '#pages/core/store/slices/mcp-slice.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { McpIcon } from '#pages/icons/app-icons.tsx';
import { ModeSubAgentIcon } from '#pages/icons/chat-mode-icons.tsx';
import { BackChevronIcon, ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { UtilitySlidersIcon } from '#pages/icons/utility-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { mayChooseTools, openProjectSettings, useHasProjectSettings } from './offered-tools.ts';
import { useBrowserItem } from './use-browser-item.tsx';
import { useConnectorItems } from './use-connector-items.tsx';
import { useSubAgentItems } from './use-sub-agent-items.tsx';
import styles from './ComposerToolsMenu.module.css';

type Page = 'main' | 'subAgents' | 'connectors';

/** With its distance from the button. */
const LARGEST_PAGE = 380;

/** What the agent may use for the next message. */
export function ComposerToolsMenu() {
  const isOffered = useAppSelector(mayChooseTools);
  const [page, showPage] = useState<Page>('main');
  const button = useRef<HTMLButtonElement>(null);
  const [placement, setPlacement] = useState<'bottomLeft' | 'topLeft'>('bottomLeft');
  const dispatch = useAppDispatch();
  const setPage = (wanted: Page) => {
    showPage(wanted);
    // One that worked an hour ago may not any more.
    if (wanted === 'connectors' && isLoggedIn()) void dispatch(fetchAddedServers({ showToast: false }));
  };
  const pages = {
    main: useMainItems(setPage),
    subAgents: [backRow('subAgents', t('sub_agent_btn'), setPage), ...useSubAgentItems()],
    connectors: [backRow('connectors', 'MCP', setPage), ...useConnectorItems()],
  };
  if (!isOffered) return null;
  return (
    <Dropdown
      menu={pages[page]}
      placement={placement}
      iconSize={16}
      overlayClassName={styles.menu}
      menuClassName={page === 'main' ? undefined : styles.page}
      onOpenChange={(isOpen) => {
        if (!isOpen) return;
        setPlacement(sideOf(button.current));
        setPage('main');
      }}
    >
      <button
        ref={button}
        type="button"
        className={styles.trigger}
        aria-label={t('tools_menu')}
        title={t('tools_menu')}
      >
        <UtilitySlidersIcon />
      </button>
    </Dropdown>
  );
}

/** Every page of the menu has room there, so it stays on its side of the button. */
function sideOf(button: HTMLElement | null): 'bottomLeft' | 'topLeft' {
  const { top, bottom } = button?.getBoundingClientRect() ?? new DOMRect();
  return innerHeight - bottom < Math.min(top, LARGEST_PAGE) ? 'topLeft' : 'bottomLeft';
}

function useMainItems(setPage: (page: Page) => void): readonly DropdownMenuItem[] {
  const chatType = useAppSelector(({ history }) => history.chatType);
  const hasProjectSettings = useHasProjectSettings();
  const items = [useBrowserItem()];
  if (chatType === ChatType.AgentLab) {
    items.push(pageRow('subAgents', t('sub_agent_btn'), <ModeSubAgentIcon />, setPage));
  }
  items.push(pageRow('connectors', 'MCP', <McpIcon />, setPage));
  if (hasProjectSettings) {
    items.push({
      key: 'project',
      label: t('headline_project_settings'),
      icon: <SettingsIcon size={16} />,
      onClick: openProjectSettings,
    });
  }
  return items;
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
  turnsPage: 'on',
  onClick: () => setPage(page),
});

const backRow = (page: Page, name: string, setPage: (page: Page) => void): DropdownMenuItem => ({
  key: page,
  label: name,
  icon: <BackChevronIcon size={16} />,
  autoClose: false,
  turnsPage: 'back',
  onClick: () => setPage('main'),
});
