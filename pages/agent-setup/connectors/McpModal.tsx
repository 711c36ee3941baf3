import { t } from '#pages/base/translate.ts';
import { type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { mcpActions, McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { UnderlineTabs } from '#pages/ui/tabs/UnderlineTabs.tsx';
import { AddedTab } from './cards/AddedTab.tsx';
import { MarketTab } from './cards/MarketTab.tsx';
import { TeamTab } from './cards/TeamTab.tsx';
import { useConnectorTab } from './use-connector-tab.ts';
import { useManagedConnectors } from './use-managed-connectors.ts';
import styles from './McpModal.module.css';

const TABS = {
  [McpTab.Market]: { label: 'mcp_tab_market', Content: MarketTab },
  [McpTab.TeamMarket]: { label: 'mcp_tab_team', Content: TeamTab },
  [McpTab.Added]: { label: 'added', Content: AddedTab },
} as const;

/** The connectors that the agent can use, and those that it could. */
export default function McpModal({ isOpen, request, close }: DialogProps<'connectors'>) {
  const dispatch = useAppDispatch();
  const { tabs, active } = useConnectorTab({ isOpen, request });
  const items = tabs.map((key) => {
    const { label, Content } = TABS[key];
    return { key, label: t(label), children: <Content /> };
  });
  return (
    <CustomModal open={isOpen} title={t('mcp_tools')} width={996} closeOnEscape onCancel={close}>
      <UnderlineTabs
        items={items}
        activeKey={active}
        onChange={(key) => dispatch(mcpActions.setMcpActiveTab(key as McpTab))}
        tabBarExtraContent={<Actions />}
        showBorderLine
        panelClassName={styles.panel}
      />
    </CustomModal>
  );
}

function Actions() {
  const { canManageConnectors } = useWorkspace();
  const hasManaged = useManagedConnectors().length > 0;
  return (
    <div className={styles.actions}>
      {hasManaged && (
        <Button variant="grayOutline" className={styles.action} onClick={() => openDialog('manageConnectors')}>
          {t('mcp_manage_btn')}
        </Button>
      )}
      {canManageConnectors && (
        <Button variant="grayOutline" className={styles.action} onClick={() => openDialog('customConnector')}>
          <AddIcon size={16} />
          {t('customize')}
          <small className={styles.beta}>{t('beta')}</small>
        </Button>
      )}
    </div>
  );
}
