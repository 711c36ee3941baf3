import { useState } from 'react';
import { highlightSearchTerm } from '#pages/ui/highlight-search-term.tsx';
import { Select } from '#pages/ui/fields/Select.tsx';
import { useTeam } from '../use-team.ts';
import { personName } from './person-name.ts';
import styles from './TeamDialog.module.css';

interface MemberSelectProps {
  readonly label: string;
  readonly value: string | undefined;
  readonly onChange: (userId: string) => void;
}

/** Chooses who becomes the owner. */
export function MemberSelect({ label, value, onChange }: MemberSelectProps) {
  const { otherMembers } = useTeam();
  const [search, setSearch] = useState('');
  return (
    <div className={styles.field}>
      {label}
      <Select<string>
        aria-label={label}
        value={value}
        onChange={onChange}
        showSearch={{ searchValue: search, onSearch: setSearch, optionFilterProp: 'label' }}
        options={otherMembers.map((member) => ({ value: member.user_id, label: personName(member) }))}
        optionRender={({ label: name }) => (typeof name === 'string' ? highlightSearchTerm(name, search) : name)}
      />
    </div>
  );
}
