import { ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import { t, tIn } from '#pages/base/translate.ts';
import { SupabaseModalScope } from '#pages/agent-setup/project/access-requests.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useChatSocket } from '#pages/chat/sending/use-chat-socket.ts';
import { KeyIcon } from '#pages/icons/app-icons.tsx';
import { SupabaseLogoIcon } from '#pages/icons/service-logos.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { accessAskedFor, useOpenAccessRequest } from './access-request.ts';
import styles from './AccessRequestCard.module.css';
import { StatusCard } from './StatusCard.tsx';
import { useQuietOpening } from './use-quiet-opening.ts';

interface AccessRequestCardProps {
  readonly chatId: number;
  readonly language: string;
}

/** The agent waits for secret keys or for a database: the user gives them in a dialog, or goes on without. */
export function AccessRequestCard({ chatId, language }: AccessRequestCardProps) {
  const message = useOpenAccessRequest();
  return message && <Card key={message.msg_id} chatId={chatId} message={message} language={language} />;
}

function Card({ chatId, message, language }: AccessRequestCardProps & { readonly message: ChatMessage }) {
  const { sendMessage } = useChatSocket({ autoConnect: false });
  const isSecret = accessAskedFor(message) === 'secrets';
  const open = (isUnasked: boolean) => {
    if (isSecret) openDialog('secrets', { chatId, message, isUnasked });
    else openDialog('database', { type: SupabaseModalScope.Chat, chatId, isUnasked });
  };
  useQuietOpening(message.msg_id, () => open(true));
  const goOn = isSecret ? 'please_continue_the_task' : 'please_continue_the_task_without_supabase';
  return (
    <StatusCard
      status={ChatStatus.WaitInput}
      icon={isSecret ? <KeyIcon /> : <SupabaseLogoIcon />}
      text={tIn(language, isSecret ? 'tool_get_secrets' : 'supabase_integration')}
      bgColor={styles.card}
      textColor={styles.text}
      hiddenBtn
    >
      <Button variant="black" onClick={() => open(false)}>
        {tIn(language, isSecret ? 'set_secret' : 'connect')}
      </Button>
      <Button
        variant="grayOutline"
        onClick={() => void sendMessage(tIn(language, goOn), { chat_id: chatId, attachments: [] })}
      >
        {t('set_supabase_not_now')}
      </Button>
    </StatusCard>
  );
}
