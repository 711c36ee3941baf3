import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { SelectionCircleIcon, WarningIcon } from '#pages/icons/app-icons.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { isUsable } from './use-supabase-projects.ts';
import styles from './Supabase.module.css';

interface ProjectTilesProps {
  readonly projects: readonly SupabaseConfigEntry[];
  readonly selected?: SupabaseConfigEntry;
  readonly isBusy: boolean;
  readonly onPick: (id: string) => void;
  readonly onAdd: () => void;
}

/** The projects of an organization. Those that can't be used now say so. */
export function ProjectTiles({ projects, selected, isBusy, onPick, onAdd }: ProjectTilesProps) {
  const used = useAppSelector(({ user }) => user.supabaseProjectUsedStatus);
  return (
    <>
      <div className={styles.tiles}>
        {projects.map((project) => {
          const { project_id: id = '', project_name: name = id } = project;
          const isSelected = id === selected?.project_id;
          const mayUse = isUsable(project);
          return (
            <Hint key={id} text={mayUse ? '' : t('check_supabase_project_status')}>
              <button
                type="button"
                className={styles.tile}
                aria-pressed={isSelected}
                aria-disabled={!mayUse}
                onClick={() => mayUse && onPick(id)}
              >
                {mayUse ? <SelectionCircleIcon checked={isSelected} /> : <WarningIcon color="currentColor" />}
                <span className={styles.name}>{name}</span>
                {mayUse && used[id] && <span className={styles.tag}>{t('project_used_tag')}</span>}
              </button>
            </Hint>
          );
        })}
        <button type="button" className={styles.tile} disabled={isBusy} onClick={onAdd}>
          <AddIcon size={16} />
          {t('add_more_project')}
        </button>
      </div>
      {selected?.project_id && used[selected.project_id] && (
        <p className={styles.warning}>{t('project_connected_inuse_info')}</p>
      )}
    </>
  );
}
