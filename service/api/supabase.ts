import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operations, post, Refusal } from '../server/operation.ts';
import type { ReceivedRequest } from '../server/request.ts';

const access_token = z.string();

/** The service speaks for the user to the database service: only it knows the secret of the application. */
export function supabaseOperations({ supabase }: Cloud): Operations {
  const checked = (answer: (request: ReceivedRequest) => unknown) =>
    get((request) => {
      supabase.check(request.query.get('access_token') ?? '');
      return answer(request);
    });

  return {
    'supabase/token': post({ code: z.string(), redirect_uri: z.url() }, ({ code }) => supabase.exchange(code)),
    'supabase/refresh_token': post({ refresh_token: z.string() }, (body) => supabase.refresh(body.refresh_token)),
    'supabase/organizations': checked(() => ({ organizations: supabase.organizations() })),
    'supabase/projects': checked(() => ({ projects: supabase.projects() })),
    'supabase/projects/*': checked(({ path }) => {
      const project = supabase.projects().find(({ id }) => path.endsWith(`/${id}`));
      if (!project) throw new Refusal('There is no such project');
      return { project };
    }),
    'supabase/sync_data': post({ access_token }, (body) => {
      supabase.check(body.access_token);
      return { data: { organizations: supabase.organizations(), projects: supabase.projects() } };
    }),
  };
}

/** What is made in the user's account: a path answers one operation for each method. */
export function supabaseCreations({ supabase }: Cloud): Operations {
  return {
    'supabase/organizations': post({ access_token }, (body) => {
      supabase.check(body.access_token);
      return { organization: supabase.createOrganization(`Organization ${supabase.organizations().length + 1}`) };
    }),
    'supabase/projects': post({ access_token, organization_id: z.string() }, (body) => {
      supabase.check(body.access_token);
      return { project: supabase.createProject(body.organization_id, `Project ${supabase.projects().length + 1}`) };
    }),
  };
}
