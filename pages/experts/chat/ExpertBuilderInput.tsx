import type { SetStateAction } from 'react';
import { useLocation } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { areFilesReady } from '#pages/chat/drafts/are-files-ready.ts';
import { useHasFiles } from '#pages/chat/drafts/draft-context.ts';
import { WorkspaceFolderSelect } from '#pages/chat/working-folder/WorkspaceFolderSelect.tsx';
import { PromptBox } from '#pages/conversation/composer/PromptBox.tsx';
import { Uploader } from '#pages/conversation/composer/Uploader.tsx';

interface ExpertBuilderInputProps {
  /** The name under which text and files are kept until they are sent. `useDraft` gives the text. */
  readonly draft: string;
  readonly value: string;
  readonly onChange: (change: SetStateAction<string>) => void;
  /** Takes text and files out of the draft: `sendToBuilderChat`, or the composer's `usePromptBox`. */
  readonly onSend: () => void;
  readonly disabled?: boolean;
  readonly placeholder?: string;
  /** The agent finds the files on this machine; nothing is uploaded. */
  readonly fakeUpload?: boolean;
}

const TOOLS = (
  <>
    <Uploader placement="topLeft" />
    <WorkspaceFolderSelect />
  </>
);

/** The box in which the user writes to an expert, or to the agent that builds one. */
export function ExpertBuilderInput({ draft, value, onChange, disabled = false, ...props }: ExpertBuilderInputProps) {
  const { key: focusKey } = useLocation();
  const { placeholder = t('create_expert_input_placeholder'), fakeUpload = false } = props;
  const hasFiles = useHasFiles(draft);
  // What is uploaded speaks for itself; a task for this machine takes words.
  const hasContent = value.trim() !== '' || (hasFiles && !fakeUpload);
  const send = () => {
    if (hasContent && !disabled && areFilesReady(draft)) props.onSend();
  };
  return (
    <PromptBox
      box={{ draft, text: value, setText: onChange }}
      onSend={send}
      uploadsFiles={!fakeUpload}
      hasContent={hasContent}
      isClosed={disabled}
      focusKey={focusKey}
      placeholder={placeholder}
      minHeight="60px"
      tools={TOOLS}
    />
  );
}
