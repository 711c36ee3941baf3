import type { en } from './en.ts';
import { account } from './zh/account.ts';
import { browser } from './zh/browser.ts';
import { chat } from './zh/chat.ts';
import { desktop } from './zh/desktop.ts';
import { expert } from './zh/expert.ts';
import { file } from './zh/file.ts';
import { fileEditing } from './zh/file-editing.ts';
import { gallery } from './zh/gallery.ts';
import { general } from './zh/general.ts';
import { home } from './zh/home.ts';
import { mcp } from './zh/mcp.ts';
import { permission } from './zh/permission.ts';
import { projectSettings } from './zh/project-settings.ts';
import { schedule } from './zh/schedule.ts';
import { screenshot } from './zh/screenshot.ts';
import { search } from './zh/search.ts';
import { slides } from './zh/slides.ts';
import { subAgent } from './zh/sub-agent.ts';
import { supabase } from './zh/supabase.ts';
import { tool } from './zh/tool.ts';
import { viewer } from './zh/viewer.ts';
import { website } from './zh/website.ts';
import { workspace } from './zh/workspace.ts';

export const zh = {
  ...account,
  ...browser,
  ...chat,
  ...desktop,
  ...expert,
  ...file,
  ...fileEditing,
  ...gallery,
  ...general,
  ...home,
  ...mcp,
  ...permission,
  ...projectSettings,
  ...schedule,
  ...screenshot,
  ...search,
  ...slides,
  ...subAgent,
  ...supabase,
  ...tool,
  ...viewer,
  ...website,
  ...workspace,
} satisfies Record<keyof typeof en, string>;
