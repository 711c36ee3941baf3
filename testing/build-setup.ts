import { buildIfChanged } from '#scripts/last-build.ts';

/** The whole application is tested as it stands in the sources, not as it was built last. */
export default buildIfChanged;
