import type { SubAgent } from '#contract/records/sub-agent.ts';
import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { deleteSubAgent, fetchSubAgentDetail } from '#pages/core/store/slices/sub-agent-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { DeleteIcon, EditIcon, MoreIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SubAgentModalType } from './sub-agent-request.ts';

/** What the user can do with a sub-agent of their own. */
export function SubAgentMenu({ subAgent }: { readonly subAgent: SubAgent }) {
  const dispatch = useAppDispatch();

  const edit = async () => {
    const { subAgents: list } = appStore.getState().dialogs;
    const answer = await dispatch(fetchSubAgentDetail({ sub_agent_id: subAgent.id }))
      .unwrap()
      .catch(() => undefined);
    // The user may have left the list meanwhile, and be filling in another form.
    if (appStore.getState().dialogs.subAgents !== list) return;
    openDialog('subAgents', { type: SubAgentModalType.Edit, subAgent: answer?.sub_agent ?? subAgent });
  };
  const remove = async () => {
    const asked = dispatch(deleteSubAgent({ sub_agent_id: subAgent.id })).unwrap();
    if (!(await done(asked, 'sub_agent_delete_failed'))) return false;
    toast.success(t('sub_agent_delete_success'));
    return true;
  };
  const askToRemove = () =>
    openDialog('confirm', {
      title: t('sub_agent_delete_modal_title'),
      text: `${subAgent.name}\n${t('sub_agent_delete_confirm_desc')}`,
      act: remove,
    });

  const menu: DropdownMenuItem[] = [
    { label: t('edit'), icon: <EditIcon size={16} />, onClick: () => void edit() },
    { label: t('confirm_delete'), icon: <DeleteIcon size={16} />, type: 'warning', onClick: askToRemove },
  ];
  return (
    <Dropdown menu={menu} iconSize={16}>
      <IconButton tip={t('more_actions')}>
        <MoreIcon />
      </IconButton>
    </Dropdown>
  );
}
