import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { Select } from '#pages/ui/fields/Select.tsx';
import { roleLabel } from '../use-team.ts';

/** The owner's role is not given, but handed over. */
export type GivenRole = Exclude<WorkspaceRole, typeof WorkspaceRole.OWNER>;

interface RoleSelectProps {
  readonly label: string;
  readonly value: GivenRole | undefined;
  readonly onChange: (role: GivenRole) => void;
}

export function RoleSelect({ label, value, onChange }: RoleSelectProps) {
  return (
    <Select<GivenRole>
      aria-label={label}
      value={value}
      onChange={onChange}
      options={[WorkspaceRole.ADMIN, WorkspaceRole.MEMBER].map((role) => ({ value: role, label: roleLabel(role) }))}
    />
  );
}
