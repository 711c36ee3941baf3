// What differs between builds. Packaging sets the variables; without them every build speaks to the development
// service on this machine.

const LOCAL_SERVICE = 'http://127.0.0.1:3000';

/** Whole origins, with their scheme. */
const ORIGINS = {
  /** The public web site: sign-in, documents, shared chats. */
  siteOrigin: 'APP_SITE_ORIGIN',
  apiOrigin: 'APP_API_ORIGIN',
  pushOrigin: 'APP_PUSH_ORIGIN',
  /** Stored files of the users. */
  storageOrigin: 'APP_STORAGE_ORIGIN',
  /** Answers with the icon of a site. */
  siteIconOrigin: 'APP_SITE_ICON_ORIGIN',
  /** Shows the browsers of agents in the cloud, and gets the session’s token for it. */
  browserViewerOrigin: 'APP_BROWSER_VIEWER_ORIGIN',
  updateFeedOrigin: 'APP_UPDATE_FEED_ORIGIN',
  /** Google's sign-in page, and the domain that its answer comes back to. */
  googleOrigin: 'APP_GOOGLE_ORIGIN',
  identityOrigin: 'APP_IDENTITY_ORIGIN',
  /** The users' databases: where they let the application in, and the dashboard. */
  supabaseOrigin: 'APP_SUPABASE_ORIGIN',
  supabaseDashboardOrigin: 'APP_SUPABASE_DASHBOARD_ORIGIN',
  /** WeChat's QR codes, the script that shows them, and the site that takes what was scanned. */
  wechatOrigin: 'APP_WECHAT_ORIGIN',
  wechatScriptOrigin: 'APP_WECHAT_SCRIPT_ORIGIN',
  wechatScanOrigin: 'APP_WECHAT_SCAN_ORIGIN',
  /** The script of Entri, which sets up domains at their registrars. */
  entriOrigin: 'APP_ENTRI_ORIGIN',
} as const;

/** Only the development service takes these standard values; a build for users needs its own. */
const AGREED_TEXTS = {
  /** The two fixed texts of the request signature. */
  signaturePathText: ['APP_SIGNATURE_PATH_TEXT', 'orb1'],
  signatureBodyText: ['APP_SIGNATURE_BODY_TEXT', 'development-service1'],
  /** Lets test and staging builds into a service that is not public yet. */
  previewSecret: ['APP_PREVIEW_SECRET', 'development-preview'],
  googleClientId: ['APP_GOOGLE_CLIENT_ID', 'development-client'],
  supabaseClientId: ['APP_SUPABASE_CLIENT_ID', 'development-client'],
  wechatAppId: ['APP_WECHAT_APP_ID', 'development-client'],
  identityApiKey: ['APP_IDENTITY_API_KEY', 'development-key'],
  identityProjectId: ['APP_IDENTITY_PROJECT_ID', 'development-project'],
  contactMailUrl: ['APP_CONTACT_MAIL_URL', 'mailto:support@localhost'],
  /** Below it users pick names for their sites. */
  spaceDomain: ['APP_SPACE_DOMAIN', 'space.localhost'],
} as const;

const TEXTS = {
  ...AGREED_TEXTS,
  browserSubAgentId: ['APP_BROWSER_SUB_AGENT_ID', '100000000000001'],
  agentBuilderProgramUrl: ['APP_AGENT_BUILDER_PROGRAM_URL', ''],
  downloadCodeUrl: ['APP_DOWNLOAD_CODE_URL', 'assets/qr-code.svg'],
  // Entries of the account menu; a path leads to the public site, and an entry without an address isn't shown.
  communityInviteUrl: ['APP_COMMUNITY_INVITE_URL', 'community/discord'],
  githubUrl: ['APP_GITHUB_URL', 'community/github'],
  twitterUrl: ['APP_TWITTER_URL', 'community/twitter'],
  huggingFaceUrl: ['APP_HUGGING_FACE_URL', 'community/hugging-face'],
  makerUrl: ['APP_MAKER_URL', 'about'],
  /** Ends of the host names under which the service publishes sites: while they are made, and for everybody. */
  previewHostSuffix: ['APP_PREVIEW_HOST_SUFFIX', ''],
  publicHostSuffix: ['APP_PUBLIC_HOST_SUFFIX', ''],
  /** Without an address nothing is measured or sent. */
  analyticsOrigin: ['APP_ANALYTICS_ORIGIN', ''],
} as const;

export type BuildSettings = Readonly<Record<keyof typeof ORIGINS | keyof typeof TEXTS, string>>;

const isThisMachine = (host: string) => /^(localhost|127(\.\d+){3}|\[::1\])(:\d+)?$/.test(host);

/** The origin in its plain form; throws when it has no scheme, a path, or an open connection to another machine. */
export function parseOrigin(name: string, value: string): string {
  const [, scheme = '', host = ''] = /^(https?|wss?):\/\/([^/?#@\s]+)\/?$/.exec(value) ?? [];
  if (!host) throw new Error(`${name} must be an origin with its scheme, such as https://host, not "${value}"`);
  if (!scheme.endsWith('s') && !isThisMachine(host)) throw new Error(`${name}: ${scheme} is for this machine only`);
  return `${scheme}://${host}`;
}

const withScheme = (origin: string, scheme: 'http' | 'ws') => origin.replace(/^(http|ws)/, scheme);

/** Reads the settings of a build from its variables. */
export function readBuildSettings(variables: Readonly<Record<string, string | undefined>>): BuildSettings {
  const settings: Record<string, string> = {};
  for (const [field, name] of Object.entries(ORIGINS)) {
    const origin = parseOrigin(name, variables[name] || LOCAL_SERVICE);
    settings[field] = withScheme(origin, field === 'pushOrigin' ? 'ws' : 'http');
  }
  for (const [field, [name, standard]] of Object.entries(TEXTS)) settings[field] = variables[name] ?? standard;
  return settings as BuildSettings;
}

/** What a build for users still lacks: without it, it would speak to a development service on the user's machine. */
export function missingVariables(
  buildEnv: 'staging' | 'prod',
  locale: 'en' | 'zh',
  variables: Readonly<Record<string, string | undefined>>,
): string[] {
  const names = [...Object.values(ORIGINS), ...Object.values(AGREED_TEXTS).map(([name]) => name)];
  const isNeeded = (name: string) =>
    (buildEnv === 'staging' || name !== 'APP_PREVIEW_SECRET') && (locale === 'zh' || !name.startsWith('APP_WECHAT_'));
  return names.filter((name) => isNeeded(name) && !variables[name]);
}

/** The same settings with every address of the service on one origin: a service on this machine, in dev and test builds. */
export function onServiceOrigin(settings: BuildSettings, serviceOrigin: string | undefined): BuildSettings {
  if (!serviceOrigin) return settings;
  const origin = parseOrigin('APP_SERVICE_ORIGIN', serviceOrigin);
  const moved = Object.keys(ORIGINS).map((field) => [
    field,
    withScheme(origin, field === 'pushOrigin' ? 'ws' : 'http'),
  ]);
  return { ...settings, ...Object.fromEntries(moved) };
}
