import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { logoutUser } from '#pages/core/sign-in/logout-user.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { confirmed, openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { LearnMoreIcon, LogoutIcon } from '#pages/icons/account-icons.tsx';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { ContactIcon, TeamIcon } from '#pages/icons/app-icons.tsx';
import {
  SidebarDiscordIcon,
  SidebarEmailIcon,
  SidebarGitHubIcon,
  SidebarHuggingFaceIcon,
  SidebarTwitterIcon,
  SupabaseLogoIcon,
} from '#pages/icons/service-logos.tsx';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { isTaskRunning } from '../is-task-running.ts';
import { SettingsSection } from '../settings/settings-section.ts';

/** The entries of the account menu whose dialog, page or address this build has. */
export function useAccountEntries(): readonly DropdownMenuItem[] {
  const { isTeamUser } = useWorkspace();
  const dispatch = useAppDispatch();
  const navigate = useNavigate();

  const logout = async () => {
    if (!(await mayInterruptTasks()) || !(await tabAPI.mayCloseAll()).success) return;
    void trackEvent({ id: 'login_click', login_clk_type: 'log_out' });
    await navigate('/', { replace: true });
    dispatch(leaveTask());
    await logoutUser();
  };

  const entries: readonly (DropdownMenuItem | false)[] = [
    {
      key: 'database',
      label: t('supabase_integration'),
      icon: <SupabaseLogoIcon />,
      onClick: () => openDialog('database', { type: 'user' }),
    },
    isTeamUser && {
      key: 'workspace',
      label: t('profile_menu_Workspace_settings_item'),
      icon: <TeamIcon />,
      onClick: () => void openPage('/workspace-settings', navigate),
    },
    {
      key: 'settings',
      label: t('sidebar_settings_title'),
      icon: <SettingsIcon />,
      onClick: () => openDialog('settings', { type: SettingsSection.Account }),
    },
    contactEntry(),
    informationEntry(),
    { key: 'logout', label: t('logout_btn'), icon: <LogoutIcon />, onClick: () => void logout() },
  ];
  return entries.filter((entry) => entry !== false);
}

/** Signing out closes all tabs, also those that work for a task. */
const mayInterruptTasks = async () =>
  !isTaskRunning() ||
  confirmed({ title: t('logout_btn'), text: t('logout_running_desc'), button: t('logout_btn'), isMild: true });

/** Without an address there is no entry. */
const linkEntry = (label: string, address: string, icon?: ReactNode): DropdownMenuItem[] =>
  address ? [{ key: label, label, icon, onClick: () => openUrl(address) }] : [];

function contactEntry(): DropdownMenuItem | false {
  const { community, github, twitter, huggingFace, mail } = siteLinks();
  const children = [
    ...linkEntry('Discord', community, <SidebarDiscordIcon />),
    ...linkEntry('GitHub', github, <SidebarGitHubIcon />),
    ...linkEntry('Twitter', twitter, <SidebarTwitterIcon />),
    ...linkEntry('Hugging Face', huggingFace, <SidebarHuggingFaceIcon />),
    ...linkEntry(t('email'), mail, <SidebarEmailIcon />),
  ];
  return children.length > 0 && { key: 'contact', label: t('contact_us'), icon: <ContactIcon />, children };
}

function informationEntry(): DropdownMenuItem {
  const { formerChats, maker, terms, privacy } = siteLinks();
  const children = [
    ...linkEntry(t('archive_chat_title'), formerChats),
    ...linkEntry(t('about_orbisk_btn'), maker),
    ...linkEntry(t('terms_of_service'), terms),
    ...linkEntry(t('privacy_policy'), privacy),
  ];
  return { key: 'more', label: t('learn_more'), icon: <LearnMoreIcon />, children };
}
