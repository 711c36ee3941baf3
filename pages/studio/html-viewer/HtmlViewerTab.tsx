import clsx from 'clsx';
import { useState } from 'react';
import { LongText } from '#pages/content/long-texts/LongText.tsx';
import { ServedPage } from '#pages/content/stored-pages/ServedPage.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { PageCodeIcon } from '#pages/icons/panel-icons.tsx';
import { UtilityEyeIcon } from '#pages/icons/utility-icons.tsx';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import styles from './HtmlViewerTab.module.css';
import { selectShownPage } from './shown-page.ts';

type Mode = 'code' | 'preview';

/** A page that the agent writes in a message: its code while it comes, then the page. */
export default function HtmlViewerTab({ isVisible }: PanelTabProps) {
  const [{ select, keep }] = useState(selectShownPage);
  const { key = '', code = '', isComplete = false } = useAppSelector(isVisible ? select : keep) ?? {};
  const isPicked = useAppSelector(({ studio }) => Boolean(studio.htmlViewer.msg_id));
  const [choice, setChoice] = useState<{ readonly key: string; readonly mode: Mode }>();
  const chosen = choice?.key === key ? choice.mode : isPicked ? 'preview' : 'code';
  const mode = isComplete ? chosen : 'code';

  return (
    <>
      <Segmented<Mode>
        className={styles.modes}
        value={mode}
        options={[
          { value: 'code', label: <ModeIcon name="code" /> },
          { value: 'preview', label: <ModeIcon name="preview" />, disabled: !isComplete },
        ]}
        onChange={(next) => setChoice({ key, mode: next })}
      />
      {mode === 'preview' ? (
        <ServedPage key={key} title="HTML Preview" text={code} className={styles.page} />
      ) : (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls by keyboard
        <div tabIndex={0} className={clsx(styles.code, !isComplete && styles.growing)}>
          <pre className={clsx('typewriter-pre', styles.text, isComplete && 'done')}>
            <LongText>{code}</LongText>
            {!isComplete && <span className={styles.caret} />}
          </pre>
        </div>
      )}
    </>
  );
}

const ModeIcon = ({ name }: { readonly name: Mode }) => (
  // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- the icons are drawn in place
  <span role="img" aria-label={name} className={styles.icon}>
    {name === 'code' ? <PageCodeIcon /> : <UtilityEyeIcon isVisible size={16} />}
  </span>
);
