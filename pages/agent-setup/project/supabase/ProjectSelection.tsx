import { useState } from 'react';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t, tIn } from '#pages/base/translate.ts';
import { languageOfChat } from '#pages/chat/history/message-changes.ts';
import type { DialogRequests } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useAgentGoesOn } from '../use-agent-goes-on.ts';
import { saveChatBackendConfig } from '../save-chat-backend-config.ts';
import { OrganizationMenu } from './OrganizationMenu.tsx';
import { prepareProject } from './prepare-project.ts';
import { ProjectTiles } from './ProjectTiles.tsx';
import type { SupabaseIntegration } from './use-supabase-integration.ts';
import { isUsable, type OrganizationWithProjects, useSupabaseProjects } from './use-supabase-projects.ts';
import styles from './Supabase.module.css';

interface ProjectSelectionProps {
  readonly request: Extract<DialogRequests['database'], { type: 'chat' }>;
  readonly supabase: SupabaseIntegration;
  readonly close: () => void;
}

/** One project for a chat, whose agent then goes on with it; or for the coming chat with an expert. */
export function ProjectSelection({ request, supabase, close }: ProjectSelectionProps) {
  const { chatId, onConfigured } = request;
  const organizations = useSupabaseProjects();
  const chat = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]);
  const [picked, setPicked] = useState(() => connectedProject(chat?.backend_config?.supabase_config));
  const [isConnecting, setIsConnecting] = useState(false);

  const organization = organizations.find(({ id }) => id === picked?.organization) ?? suggest(organizations);
  const usable = organization?.projects.filter(isUsable) ?? [];
  // After an organization one of its projects is picked, if there are several.
  const isOpenChoice = organization?.id === picked?.organization && usable.length > 1;
  const project =
    usable.find((entry) => entry.project_id === picked?.project) ?? (isOpenChoice ? undefined : usable[0]);
  const isBusy = isConnecting || supabase.loading;
  const { letAgentGoOn } = useAgentGoesOn(chatId, close);

  const create = async () => {
    if (!organization) return;
    const made = await supabase.createProject(organization);
    if (made) setPicked({ organization: organization.id, project: made.project_id });
  };

  const connect = async () => {
    if (!project) return;
    setIsConnecting(true);
    try {
      const prepared = await prepareProject(project);
      if (!prepared) return;
      if (chatId === undefined) {
        onConfigured?.(prepared);
        close();
      } else if (await saveChatBackendConfig(chatId, { supabase_config: prepared })) {
        await letAgentGoOn(tIn(chat && languageOfChat(chat), 'please_continue_the_task_with_supabase'));
      }
    } finally {
      setIsConnecting(false);
    }
  };

  return (
    <>
      <p className={styles.text}>{t('select_supabase_tip')}</p>
      <h3 className={styles.label}>{t('supabase_organization')}</h3>
      <OrganizationMenu
        organizations={organizations}
        selected={organization}
        onPick={(id) => setPicked({ organization: id })}
        onAdd={() => void supabase.connectSupabase()}
      />
      <h3 className={styles.label}>{t('supabase_project')}</h3>
      <ProjectTiles
        projects={organization?.projects ?? []}
        selected={project}
        isBusy={isBusy}
        onPick={(id) => organization && setPicked({ organization: organization.id, project: id })}
        onAdd={() => void create()}
      />
      <div className={styles.buttons}>
        <Button variant="gray" onClick={close}>
          {t('general_cancel')}
        </Button>
        <Button variant="black" disabled={!project} loading={isBusy} onClick={() => void connect()}>
          {t('connect')}
        </Button>
      </div>
    </>
  );
}

interface Choice {
  readonly organization: string;
  readonly project?: string;
}

const connectedProject = ({ organization_id, project_id }: Partial<SupabaseConfigEntry> = {}): Choice | undefined =>
  organization_id ? { organization: organization_id, project: project_id } : undefined;

/** The newest organization that has something to choose. */
const suggest = (organizations: readonly OrganizationWithProjects[]) =>
  organizations.findLast(({ projects }) => projects.some(isUsable)) ?? organizations.at(-1);
