import { z } from 'zod';
import { get, type Operations, post } from '../server/operation.ts';
import type { SupabaseAccount } from '../store/supabase-account.ts';
import { escapeHtml, page } from './page.ts';
import { codePage } from './providers.ts';

const FIELD =
  'style="font:inherit;color:inherit;width:100%;padding:9px 12px;margin-bottom:12px;border:1px solid var(--line);border-radius:10px;background:var(--page)"';

const nameForm = (label: string) =>
  `<h2>${label}</h2><form method="post"><input name="name" aria-label="Name" placeholder="Name" required ${FIELD}><button>Create</button></form>`;

/** The database service's own pages: its sign-in, and the dashboard in which the user makes projects. */
export function supabasePages(supabase: SupabaseAccount): readonly Operations[] {
  const overview = (organization?: string) => {
    const organizations = supabase.organizations().filter(({ id }) => !organization || id === organization);
    const lists = organizations.map(({ id, name }) => {
      const projects = supabase.projects().filter((project) => project.organization_id === id);
      const items = projects.map((project) => `<li>${escapeHtml(project.name)} <small>${project.status}</small></li>`);
      return `<h2>${escapeHtml(name)}</h2><ul>${items.join('')}</ul><a href="/dashboard/new/${id}">New project</a>`;
    });
    return page(
      'Databases',
      `<h1>Databases</h1><p class="quiet">The development service plays the provider.</p>${lists.join('')}
      <p class="choices"><a href="/dashboard/new">New organization</a></p>`,
    );
  };
  const last = (path: string) => path.slice(path.lastIndexOf('/') + 1);
  const named = { name: z.string().trim().min(1) };

  return [
    {
      '/v1/oauth/authorize': codePage('Supabase', () => supabase.issueCode()),
      '/dashboard/org/*': get(({ path }) => overview(last(path)), 'open'),
      '/dashboard/project/*': get(() => overview(), 'open'),
      '/dashboard/new': get(() => page('New organization', nameForm('New organization')), 'open'),
      '/dashboard/new/*': get(() => page('New project', nameForm('New project')), 'open'),
    },
    {
      '/dashboard/new': post(named, ({ name }) => overview(supabase.createOrganization(name).id), 'open'),
      '/dashboard/new/*': post(
        named,
        ({ name }, { path }) => {
          supabase.createProject(last(path), name);
          return overview(last(path));
        },
        'open',
      ),
    },
  ];
}
