import type { SubAgent } from '#contract/records/sub-agent.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { SubAgentModalType } from '#pages/agent-setup/sub-agents/sub-agent-request.ts';
import { SubAgentSelectorItem } from '#pages/agent-setup/sub-agents/SubAgentSelectorItem.tsx';
import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';

/** The sub-agents that the next message may use. They are chosen before a chat begins. */
export function useSubAgentItems(): readonly DropdownMenuItem[] {
  const dispatch = useAppDispatch();
  const known = useAppSelector(({ subAgent }) => subAgent.subAgents);
  const selected = useAppSelector(({ subAgent }) => subAgent.selectedSubAgents);
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId));

  const toggle = ({ id, name, description = '', type = SubAgentType.Custom }: SubAgent) => {
    if (hasChat) {
      toast.error(t('sub_agent_cannot_change_when_chatting'));
      return;
    }
    const others = selected.filter((one) => one.id !== id);
    const isOn = others.length < selected.length;
    dispatch(subAgentActions.setSelectedSubAgents(isOn ? others : [...others, { id, name, description, type }]));
  };

  const toItem = (subAgent: SubAgent): DropdownMenuItem => {
    const isOn = selected.some(({ id }) => id === subAgent.id);
    const isForced = subAgent.force_turn_on ?? false;
    return {
      key: String(subAgent.id),
      label: <SubAgentSelectorItem subAgent={subAgent} isOn={isOn} isDisabled={hasChat || isForced} />,
      disabled: isForced,
      autoClose: false,
      onClick: () => toggle(subAgent),
    };
  };
  const group = (key: string, label: string, subAgents: readonly SubAgent[]): DropdownMenuItem[] =>
    subAgents.length > 0 ? [{ key, type: 'group', label, children: subAgents.map(toItem) }] : [];

  // The one with a browser has a row of its own on the first page of the menu.
  const browserId = Number(serviceSettings().browserSubAgentId);
  return [
    ...group('custom', t('sub_agent_cat_custom'), known[SubAgentType.Custom]),
    ...group(
      'built-in',
      t('sub_agent_cat_builtin'),
      known[SubAgentType.BuildIn].filter(({ id }) => id !== browserId),
    ),
    { key: 'divider', type: 'divider' },
    {
      key: 'manage',
      label: t('manage_sub_agents'),
      icon: <SettingsIcon size={16} />,
      onClick: () => (hasToken() ? openDialog('subAgents', { type: SubAgentModalType.Manage }) : openLogin()),
    },
  ];
}
