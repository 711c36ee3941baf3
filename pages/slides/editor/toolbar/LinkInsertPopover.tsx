import type { InputRef } from 'antd';
import { useEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { LinkIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { isSafeLink } from '../../safe-link.ts';
import styles from './PPTToolbar.module.css';
import { ToolbarPanel } from './ToolbarPanel.tsx';

interface LinkInsertPopoverProps {
  /** The text that becomes a link; without one, text and link are new. */
  readonly selectedText: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly onInsert: (link: { readonly text: string; readonly url: string }) => void;
  readonly onCancel: () => void;
}

export function LinkInsertPopover(props: LinkInsertPopoverProps) {
  const { selectedText, open, onOpenChange, onInsert, onCancel } = props;
  return (
    <ToolbarPanel tip={t('ppt_insert_link_tip')} icon={<LinkIcon />} open={open} onOpenChange={onOpenChange}>
      {open && <LinkForm selectedText={selectedText} onCancel={onCancel} onInsert={onInsert} />}
    </ToolbarPanel>
  );
}

type LinkFormProps = Pick<LinkInsertPopoverProps, 'selectedText' | 'onInsert' | 'onCancel'>;

function LinkForm({ selectedText, onCancel, onInsert }: LinkFormProps) {
  const [ownText, setOwnText] = useState('');
  const [url, setUrl] = useState('');
  const [isRefused, setIsRefused] = useState(false);
  const isForSelection = selectedText !== '';
  const text = selectedText || ownText;
  const firstField = useRef<InputRef>(null);
  useEffect(() => firstField.current?.focus({ preventScroll: true }), []);
  const isComplete = Boolean(text.trim() && url.trim());
  const confirm = () => {
    if (!isComplete) return;
    if (isSafeLink(url)) onInsert({ text: text.trim(), url: url.trim() });
    else setIsRefused(true);
  };
  return (
    <>
      <h3 className={styles.heading}>{t(isForSelection ? 'ppt_add_link_title' : 'ppt_insert_link_title')}</h3>
      <label className={styles.field}>
        {t(isForSelection ? 'ppt_link_text_label' : 'ppt_display_text_label')}
        <Input
          ref={isForSelection ? undefined : firstField}
          value={text}
          readOnly={isForSelection}
          placeholder={t(isForSelection ? 'ppt_edit_link_text_placeholder' : 'ppt_enter_display_text_placeholder')}
          onChange={({ target }) => setOwnText(target.value)}
        />
      </label>
      <label className={styles.field}>
        {t('ppt_link_url_label')}
        <Input
          ref={isForSelection ? firstField : undefined}
          value={url}
          status={isRefused ? 'error' : undefined}
          placeholder={t('ppt_enter_link_url_placeholder')}
          onChange={({ target }) => {
            setUrl(target.value);
            setIsRefused(false);
          }}
          onPressEnter={confirm}
        />
      </label>
      {isRefused && (
        <p role="alert" className={styles.refusal}>
          {t('link_not_supported', url.trim())}
        </p>
      )}
      <div className={styles.buttons}>
        <Button variant="gray" onClick={onCancel}>
          {t('ppt_cancel')}
        </Button>
        <Button variant="black" disabled={!isComplete} onClick={confirm}>
          {t(isForSelection ? 'ppt_add_link_button' : 'ppt_insert_link_button')}
        </Button>
      </div>
    </>
  );
}
