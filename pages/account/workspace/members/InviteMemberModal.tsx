import { useRef, useState, type FormEvent } from 'react';
import { z } from 'zod/mini';
import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { t } from '#pages/base/translate.ts';
import { workspaceApi } from '#pages/core/api/workspaces.ts';
import { readStoredJson, STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { useTeam } from '../use-team.ts';
import { changeTeam } from './change-team.ts';
import { PendingInvitations } from './PendingInvitations.tsx';
import { RoleSelect } from './RoleSelect.tsx';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';
import styles from './InviteMemberModal.module.css';

const EMAIL_PATTERN = /^[\w.%+-]+@[A-Za-z\d.-]+\.[A-Za-z]{2,}$/;

const invitationSchema = z.object({
  email: z.string(),
  role: z.union([z.literal(WorkspaceRole.ADMIN), z.literal(WorkspaceRole.MEMBER)]),
});

/** The next invitation is often like the last one that was sent. */
const readLastInvitation = () =>
  invitationSchema.safeParse(readStoredJson(STORAGE_KEYS.workspaceInvitation)).data ?? {
    email: '',
    role: WorkspaceRole.MEMBER,
  };

export default function InviteMemberModal({ isOpen, request, close }: DialogProps<'inviteMember'>) {
  const { workspaceId } = request;
  const [{ email, role }, setInvitation] = useOpeningState(request, readLastInvitation);
  /** The one that has just been invited from here: it is no mistake that it still stands there. */
  const [sentTo, setSentTo] = useOpeningState(request, () => '');
  const [isBusy, setIsBusy] = useState(false);
  const [isTyping, setIsTyping] = useState(false);
  const form = useRef<HTMLFormElement>(null);
  const { members, pendingInvitations } = useTeam();

  const isComplete = EMAIL_PATTERN.test(email);
  const known = members.find(({ user_email: address }) => address?.toLowerCase() === email.toLowerCase());
  const findFault = () => {
    if (known && email === sentTo) return undefined;
    if (known) return t(pendingInvitations.includes(known) ? 'duplicate_invite_toast' : 'already_a_member');
    return email && !isComplete && !isTyping ? t('enter_valid_email') : undefined;
  };

  /** One request at a time. */
  const run = async (act: () => Promise<boolean>) => {
    setIsBusy(true);
    await act();
    setIsBusy(false);
  };
  const send = async () => {
    const invitation = { email, role };
    localStorage.setItem(STORAGE_KEYS.workspaceInvitation, JSON.stringify(invitation));
    const sending = { workspace_id: workspaceId, invitations: [invitation] };
    const isSent = await changeTeam(
      workspaceId,
      () => workspaceApi.sendWorkspaceInvitation(sending),
      t('invite_sent_toast'),
    );
    if (!isSent) return false;
    setSentTo(email);
    // The next address takes the place of this one, unless somebody writes it already.
    const field = form.current?.querySelector('input');
    if (field?.value === email) field.select();
    return true;
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (isComplete && !known && !isBusy) void run(send);
  };

  return (
    <CustomModal open={isOpen} title={t('invite_member_modal_title')} width={476} closeOnEscape onCancel={close}>
      <form ref={form} className={styles.form} onSubmit={submit}>
        <Input
          type="text"
          inputMode="email"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog is there to type an address
          autoFocus
          allowClear
          aria-label={t('enter_email')}
          aria-describedby="invitation-fault"
          placeholder={t('enter_email')}
          value={email}
          onChange={({ target }) => {
            setIsTyping(true);
            setInvitation({ email: target.value.trim(), role });
          }}
          // Whoever was invited last still stands there: the next address takes their place.
          onFocus={({ target }) => known && target.select()}
          onBlur={() => setIsTyping(false)}
        />
        <RoleSelect
          label={t('members_table_role_header')}
          value={role}
          onChange={(chosen) => setInvitation({ email, role: chosen })}
        />
        <Button type="submit" variant="black" disabled={!isComplete || Boolean(known)} loading={isBusy}>
          {t('invite_member_send_btn')}
        </Button>
      </form>
      <p id="invitation-fault" className={styles.fault}>
        {findFault()}
      </p>
      <PendingInvitations workspaceId={workspaceId} isBusy={isBusy} run={(act) => void run(act)} />
    </CustomModal>
  );
}
