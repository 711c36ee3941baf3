import clsx from 'clsx';
import { presetMcpServers } from '#pages/agent-setup/connectors/preset-mcp-servers.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { mcpActions } from '#pages/core/store/slices/mcp-slice.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import chipStyles from '../../chips.module.css';
import styles from './SelectedConnectors.module.css';

/** The connectors that go with the next message. In an open chat they stay as they are. */
export function SelectedConnectors() {
  const dispatch = useAppDispatch();
  const selected = useAppSelector(({ mcp }) => mcp.selectedMcps);
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  if (selected.length === 0) return null;

  const nameOf = (key: string) =>
    presetMcpServers().find((preset) => preset.key === key)?.text ??
    (added.find(({ base_info: { server_name: name } }) => name === key)?.base_info.exhibit_name || key);
  return (
    <ul className={clsx(chipStyles.chips, styles.connectors)}>
      {selected.map((key) => (
        <li key={key} className={chipStyles.chip}>
          @{nameOf(key)}
          {!hasChat && (
            <button
              type="button"
              aria-label={t('connector_take_away', nameOf(key))}
              onClick={() => dispatch(mcpActions.handleSelectMcp(key))}
            >
              <SmallCloseIcon />
            </button>
          )}
        </li>
      ))}
    </ul>
  );
}
