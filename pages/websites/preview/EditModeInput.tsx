import type { TextAreaRef } from 'antd/es/input/TextArea';
import { useEffect, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { MAX_INPUT_LENGTH } from '#pages/core/chat-constants.ts';
import { toast } from '#pages/core/toast.ts';
import { PageCodeIcon } from '#pages/icons/panel-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { SendStopButton } from '#pages/ui/buttons/SendStopButton.tsx';
import styles from './EditModeInput.module.css';

interface EditModeInputProps {
  readonly text: string;
  readonly setText: (text: string) => void;
  readonly onSend: () => void;
  readonly onCancel: () => void;
  /** Where the element's code is known. */
  readonly onGotoCode?: () => void;
  /** Another key brings the focus back into the box. */
  readonly focusKey: number;
}

/** A few words on what should change. */
export function EditModeInput({ text, setText, onSend, onCancel, onGotoCode, focusKey }: EditModeInputProps) {
  const field = useRef<TextAreaRef>(null);
  useEffect(() => field.current?.focus(), [focusKey]);

  const change = (typed: string) => {
    if (typed.length > MAX_INPUT_LENGTH) toast.error(t('input_length_limit', MAX_INPUT_LENGTH));
    setText(typed.slice(0, MAX_INPUT_LENGTH));
  };
  const canInvoke = text.trim() !== '';
  const send = () => canInvoke && onSend();

  return (
    <div className={styles.editModeInput}>
      <Input.TextArea
        ref={field}
        bordered={false}
        autoSize={{ maxRows: 8 }}
        aria-label={t('edit_web_node_input_placeholder')}
        placeholder={t('edit_web_node_input_placeholder')}
        value={text}
        onChange={({ target }) => change(target.value)}
        onKeyDown={(event) => {
          if (event.nativeEvent.isComposing) return;
          if (event.key === 'Escape') onCancel();
          if (event.key !== 'Enter' || event.shiftKey) return;
          event.preventDefault();
          send();
        }}
      />
      <div className={styles.buttons}>
        <SendStopButton
          size="small"
          isRunning={false}
          canInvoke={canInvoke}
          onSend={send}
          canStopReply={false}
          hasInputContent={text !== ''}
        />
        {onGotoCode && (
          <>
            <span className={styles.divider} />
            <IconButton tip={t('go_to_code')} onClick={onGotoCode}>
              <PageCodeIcon />
            </IconButton>
          </>
        )}
      </div>
    </div>
  );
}
