import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';

export interface ProcessedImage {
  readonly request: Fields;
  readonly success?: Fields;
  readonly failure?: Fields;
}

/** Each request with what came of it, told by its file, else by the picture that it starts from, else by its place. */
export function readProcessedImages(args: Fields, result: Fields): readonly ProcessedImage[] {
  const requests = recordsOf(args.requests);
  const successes = recordsOf(result.success);
  const failures = recordsOf(result.failed);
  const unclaimed = new Set(successes);
  const failureOf = (request: Fields) => failures.find((failure) => isSameFile(failure, request));
  const claims = new Map<Fields, Fields>();

  const claim = (request: Fields, success: Fields | undefined) => {
    if (!success || !unclaimed.delete(success)) return;
    claims.set(request, success);
  };
  for (const request of requests)
    claim(
      request,
      successes.find((success) => isSameFile(success, request)),
    );
  const open = requests.filter((request) => !claims.has(request) && !failureOf(request));
  for (const request of open)
    claim(
      request,
      [...unclaimed].find((success) => isSameInput(success, request)),
    );
  for (const request of open) if (!claims.has(request)) claim(request, successes[requests.indexOf(request)]);

  return requests.map((request) => ({ request, success: claims.get(request), failure: failureOf(request) }));
}

const isSameFile = (one: Fields, request: Fields) =>
  textOf(request, 'output_file') !== '' && one.output_file === request.output_file;

const isSameInput = (one: Fields, request: Fields) => {
  const input = inputOf(request);
  return input !== '' && one.input_source === input;
};

/** The first picture that a request starts from. */
export function inputOf({ input_files: files, input_urls: urls }: Fields): string {
  const [input] = [files, urls].flatMap((list): readonly unknown[] => (Array.isArray(list) ? list.slice(0, 1) : []));
  return typeof input === 'string' ? input : '';
}
