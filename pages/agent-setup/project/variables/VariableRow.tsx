import { useState } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { DeleteIcon, EditIcon } from '#pages/icons/action-icons.tsx';
import { UtilityEyeIcon } from '#pages/icons/utility-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import type { Variable } from './variable-request.ts';
import styles from './VariableRow.module.css';

/** Longer values don't show how long they are. */
const LONGEST_MASK = 8;

interface VariableRowProps {
  readonly variable: Variable;
  readonly onEdit: (variable: Variable) => void;
  readonly onDelete: (variable: Variable) => void;
}

/** A variable, whose value shows only while the user wants to see it. */
export function VariableRow({ variable, onEdit, onDelete }: VariableRowProps) {
  const { key, value } = variable;
  const [isShown, setIsShown] = useState(false);
  /** Screen readers say which variable a button is for. */
  const named = (action: TextKey) => ({ tip: t(action), label: `${t(action)}: ${key}` });
  return (
    <li className={styles.row}>
      <span className={styles.key} title={key}>
        {key}
      </span>
      <span className={styles.value}>{isShown ? value : '*'.repeat(Math.min(value.length, LONGEST_MASK))}</span>
      <IconButton {...named(isShown ? 'hide' : 'show')} onClick={() => setIsShown(!isShown)}>
        <UtilityEyeIcon isVisible={isShown} />
      </IconButton>
      <IconButton {...named('edit')} onClick={() => onEdit(variable)}>
        <EditIcon />
      </IconButton>
      <IconButton {...named('confirm_delete')} onClick={() => onDelete(variable)}>
        <DeleteIcon color="currentColor" />
      </IconButton>
    </li>
  );
}
