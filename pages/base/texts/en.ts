import { account } from './en/account.ts';
import { browser } from './en/browser.ts';
import { chat } from './en/chat.ts';
import { desktop } from './en/desktop.ts';
import { expert } from './en/expert.ts';
import { file } from './en/file.ts';
import { fileEditing } from './en/file-editing.ts';
import { gallery } from './en/gallery.ts';
import { general } from './en/general.ts';
import { home } from './en/home.ts';
import { mcp } from './en/mcp.ts';
import { permission } from './en/permission.ts';
import { projectSettings } from './en/project-settings.ts';
import { schedule } from './en/schedule.ts';
import { screenshot } from './en/screenshot.ts';
import { search } from './en/search.ts';
import { slides } from './en/slides.ts';
import { subAgent } from './en/sub-agent.ts';
import { supabase } from './en/supabase.ts';
import { tool } from './en/tool.ts';
import { viewer } from './en/viewer.ts';
import { website } from './en/website.ts';
import { workspace } from './en/workspace.ts';

export const en = {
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
};
