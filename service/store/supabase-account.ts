import { randomUUID } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import { Refusal } from '../server/operation.ts';
import { RecordStore } from './record-store.ts';

interface Organization {
  readonly name: string;
}
interface Project {
  readonly name: string;
  readonly organization: string;
  readonly status: string;
}
/** What the user has allowed once. */
interface Grant {
  readonly access_token: string;
  readonly refresh_token: string;
  readonly expiresAt: number;
}

const USABLE = 'ACTIVE_HEALTHY';

/** The user's account at the database service, whose tokens expire and are renewed only once. */
export class SupabaseAccount {
  /** Seconds for which an access token is good. */
  tokenLife = 3600;
  readonly #organizations: RecordStore<Organization>;
  readonly #projects: RecordStore<Project>;
  readonly #grants: RecordStore<Grant>;
  /** Codes of a sign-in that nobody has used yet. */
  readonly #codes = new Set<string>();
  readonly #origin: () => string;

  constructor(database: DatabaseSync, origin: () => string) {
    this.#origin = origin;
    this.#organizations = new RecordStore(database, 'supabase_organization');
    this.#projects = new RecordStore(database, 'supabase_project');
    this.#grants = new RecordStore(database, 'supabase_grant');
    if (this.#organizations.all().length > 0) return;
    const harbour = this.createOrganization('Harbour Lab').id;
    this.#projects.add({ name: 'Ferry times', organization: harbour, status: USABLE });
    this.#projects.add({ name: 'Old tides', organization: harbour, status: 'INACTIVE' });
    this.createProject(this.createOrganization('Robin Reed').id, 'Boats');
  }

  issueCode(): string {
    const code = randomUUID();
    this.#codes.add(code);
    return code;
  }

  exchange(code: string) {
    if (!this.#codes.delete(code)) throw new Refusal('The code is not valid any more');
    return this.#grant();
  }

  refresh(token: string) {
    const grant = this.#grants.all().find(({ refresh_token }) => refresh_token === token);
    if (!grant) throw new Refusal('The refresh token is not valid any more');
    this.#grants.remove(grant.id);
    return this.#grant();
  }

  /** Ends what the user has allowed, as they can do in the dashboard. */
  revoke(): void {
    for (const { id } of this.#grants.all()) this.#grants.remove(id);
  }

  check(token: string): void {
    const grant = this.#grants.all().find(({ access_token }) => access_token === token);
    if (!grant || grant.expiresAt <= Date.now()) throw new Refusal('The access token has expired');
  }

  organizations() {
    return this.#organizations.all().map(({ id, name }) => ({ id: `org-${id}`, name }));
  }

  projects() {
    return this.#projects.all().map(({ id, name, organization, status }) => ({
      id: `project-${id}`,
      name,
      organization_id: organization,
      supabase_url: `${this.#origin()}/databases/project-${id}`,
      supabase_anon_key: `anon-${id}`,
      anon_key: `anon-${id}`,
      region: 'eu-central-1',
      status,
    }));
  }

  createOrganization(name: string) {
    return { id: `org-${this.#organizations.add({ name }).id}`, name };
  }

  createProject(organization: string, name: string) {
    const { id } = this.#projects.add({ name, organization, status: USABLE });
    return this.projects().find((project) => project.id === `project-${id}`);
  }

  #grant() {
    const tokens = { access_token: randomUUID(), refresh_token: randomUUID() };
    this.#grants.add({ ...tokens, expiresAt: Date.now() + this.tokenLife * 1000 });
    return { ...tokens, expires_in: this.tokenLife, token_type: 'bearer' };
  }
}
