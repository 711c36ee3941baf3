import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { subAgentActions } from '#pages/core/store/slices/sub-agent-slice.ts';
import { ToolBrowserIcon } from '#pages/icons/tool-kind-icons.tsx';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { SwitchRow } from '#pages/ui/fields/SwitchRow.tsx';

/** The built-in sub-agent that drives a browser. */
export function useBrowserItem(): DropdownMenuItem {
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
