import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useOneTimeTooltip } from '#pages/ui/hints/use-one-time-tooltip.ts';
import { mayChooseTools, openProjectSettings, useHasProjectSettings } from '../choices/offered-tools.ts';
import { useConnectorItems } from '../choices/use-connector-items.tsx';
import { SubAgentDropdown } from './SubAgentDropdown.tsx';
import styles from './CompactTools.module.css';

/** What the agent may use for the next message: in the narrow layout each choice has a button of its own. */
export default function CompactTools() {
  const isOffered = useAppSelector(mayChooseTools);
  const hasSubAgents = useAppSelector(({ history }) => history.chatType === ChatType.AgentLab);
  const hasProjectSettings = useHasProjectSettings();
  if (!isOffered) return null;
  return (
    <>
      {hasSubAgents && <SubAgentDropdown />}
      <McpDropdown />
      {hasProjectSettings && <ProjectSettingsButton />}
    </>
  );
}

function McpDropdown() {
  return (
    <Dropdown menu={useConnectorItems()} placement="bottomLeft" iconSize={16}>
      <button type="button" className={styles.trigger}>
        MCP
      </button>
    </Dropdown>
  );
}

/** Until it was used once, its hint says what is new about it. */
function ProjectSettingsButton() {
  const { tooltipHasShowed, handleCloseTip } = useOneTimeTooltip({
    key: 'projectSettingInstruction',
    autoClose: false,
  });
  const isNew = !isChinaEdition() && !tooltipHasShowed.projectSettingInstruction;
  const news = (
    <>
      <strong>{t('instructions_tooltip_title')}</strong>
      <br />
      {t('instructions_tooltip_desc')}
    </>
  );
  return (
    <IconButton
      label={t('headline_project_settings')}
      tip={isNew ? news : t('headline_project_settings')}
      onClick={() => {
        handleCloseTip();
        openProjectSettings();
      }}
    >
      <SettingsIcon size={16} />
    </IconButton>
  );
}
