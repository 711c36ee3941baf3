type Properties = Readonly<Record<string, unknown>>;

/** What we use of the analytics library, which has no types of its own. */
export interface AnalyticsSdk {
  readonly use: (plugin: string, options: Properties) => void;
  /** Its function changes an event before it is sent. */
  readonly registerPropertyPlugin: (plugin: {
    readonly properties: (event: { readonly properties: Record<string, unknown> }) => void;
  }) => void;
  readonly init: (settings: Properties) => void;
  readonly registerPage: (properties: Properties) => void;
  readonly quick: (name: 'autoTrack', properties: Properties) => void;
  readonly track: (event: string, properties: Properties) => void;
  readonly login: (id: string) => void;
}
