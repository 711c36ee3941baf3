import clsx from 'clsx';
import { useId, useState } from 'react';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { type Fields, textOf } from '#pages/base/read-fields.ts';
import { t } from '#pages/base/translate.ts';
import { compactToolCallStatusIcons } from '#pages/content/steps/chat-status-visuals.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { createTodosReader } from './read-todos.ts';
import styles from './StickyTodos.module.css';

/** What the agent still has to do in the open chat, above the composer; closed until somebody wants to know. */
export function StickyTodos() {
  const [readTodos] = useState(createTodosReader);
  const todos = useAppSelector(({ history }) => readTodos(history.chatMessageHistory));
  const [isOpen, setIsOpen] = useState(false);
  const id = useId();
  if (todos.length === 0) return null;
  return (
    <section className={styles.panel} aria-label={t('todos_title')}>
      <button
        type="button"
        className={styles.header}
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={() => setIsOpen(!isOpen)}
      >
        {t('todos_title')}
        <ChevronIcon className={clsx(styles.chevron, isOpen && styles.turned)} />
      </button>
      <div id={id} className={clsx(styles.fold, isOpen && styles.open)} inert={!isOpen}>
        <ul className={styles.list}>
          {todos.map((todo, index) => (
            <Todo key={index} todo={todo} />
          ))}
        </ul>
      </div>
    </section>
  );
}

function Todo({ todo }: { readonly todo: Fields }) {
  const content = textOf(todo, 'content');
  return (
    <li className={clsx(styles.todo, todo.status === 'completed' && styles.done)}>
      <span className={styles.mark}>
        {todo.status === 'completed' && compactToolCallStatusIcons[ToolCallStatus.Finished]}
        {todo.status === 'in_progress' && compactToolCallStatusIcons[ToolCallStatus.Start]}
        {todo.status === 'pending' && <Checkbox checked={false} disabled aria-label={content} />}
      </span>
      {content}
    </li>
  );
}
