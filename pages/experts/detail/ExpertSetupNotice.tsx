import { isRequirementConfigured } from '#contract/records/expert-codes.ts';
import type { Expert, ExpertElementStatus } from '#contract/records/expert.ts';
import { McpServerIcon } from '#pages/agent-setup/connectors/McpServerIcon.tsx';
import { useConnectorName } from '#pages/agent-setup/connectors/use-connector-name.ts';
import { SupabaseModalScope } from '#pages/agent-setup/project/access-requests.ts';
import { t } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { toast } from '#pages/core/toast.ts';
import styles from './ExpertSetupNotice.module.css';
import { McpTagRow } from './McpTagRow.tsx';
import { givenValues, type McpSetupEntry, sortConnectors } from './setup-rows.ts';

interface ExpertSetupNoticeProps {
  readonly expert: Expert;
  readonly status: ExpertElementStatus;
}

const isConfigured = (entry: { readonly isConfigured: boolean }) => entry.isConfigured;

/** What the expert needs before it can work, and whether it is there. Each row opens what sets it up. */
export function ExpertSetupNotice({ expert, status }: ExpertSetupNoticeProps) {
  const nameOf = useConnectorName();
  const { builtIn, custom } = sortConnectors(expert, status);
  const database = status.supabase_statuses;
  const variables = status.env_statuses ?? [];
  const hasDatabase = useAppSelector(({ expert: { chatSupabaseConfig } }) => chatSupabaseConfig !== null);
  if (builtIn.length + custom.length + variables.length === 0 && !database) return null;

  const tagOf = ({ name, displayName, config }: McpSetupEntry) => ({
    name: nameOf(displayName),
    icon: <McpServerIcon serverName={name} source={config?.type} />,
  });
  const chooseDatabase = () =>
    openDialog('database', {
      type: SupabaseModalScope.Chat,
      expertId: expert.id,
      onConfigured: (config) => void appStore.dispatch(expertActions.setChatSupabaseConfig({ ...config })),
    });
  return (
    <section className={styles.notice}>
      <h2 className={styles.heading}>{t('expert_detail_page_setup_notice')}</h2>
      {builtIn.length > 0 && (
        <McpTagRow
          typeName="MCP"
          tags={builtIn.map(tagOf)}
          isConfigured={builtIn.every(isConfigured)}
          onClick={() => openDialog('connectors')}
        />
      )}
      {custom.length > 0 && (
        <McpTagRow
          typeName="Custom-MCP"
          tags={custom.map((entry) => ({
            ...tagOf(entry),
            isConfigured: entry.isConfigured,
            onClick: () => connect(entry),
          }))}
          isConfigured={custom.every(isConfigured)}
        />
      )}
      {database && (
        <McpTagRow
          typeName={t(database.status_code === 'unauthorized' ? 'expert_supabase_unauthorized' : 'expert_supabase')}
          isConfigured={hasDatabase || isRequirementConfigured(database.status_code)}
          onClick={chooseDatabase}
        />
      )}
      {variables.length > 0 && (
        <McpTagRow
          typeName={t('expert_env_variables')}
          isConfigured={variables.every(({ status_code: code }) => isRequirementConfigured(code))}
          onClick={() => askForValues(expert.id, variables)}
        />
      )}
    </section>
  );
}

/** One that has lost its connection is in the list of those added; any other is added with its name and address. */
function connect({ displayName, isDisconnected, statusMessage, config }: McpSetupEntry): void {
  openDialog('connectors', { tab: McpTab.Added });
  if (!isDisconnected) {
    openDialog('customConnector', { connector: { server_name: displayName, base_url: config?.url ?? '' } });
  } else if (statusMessage) toast.warning(statusMessage);
}

function askForValues(expertId: number, variables: NonNullable<ExpertElementStatus['env_statuses']>): void {
  const secret_keys = variables.map(({ name }) => name).filter(Boolean);
  if (secret_keys.length === 0) return;
  openDialog('secrets', {
    expertId,
    allRequired: true,
    skipSendMessage: true,
    initialValues: givenValues(variables),
    message: {
      tool_call: { tool_call_id: '', tool_call_name: 'get_secrets', tool_call_args: JSON.stringify({ secret_keys }) },
    },
  });
}
