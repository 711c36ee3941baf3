import { textOf, type Fields } from '#pages/base/read-fields.ts';

/** What creating a table amounts to, one column a line. */
export function tableStatement(table: Fields): string {
  const columns = textOf(table, 'columns').replace(/,\s*/g, ',\n  ');
  return `CREATE TABLE ${textOf(table, 'table_name')} (\n  ${columns}\n);`;
}

/** The same for a storage bucket, with what was said of it. */
export function bucketStatement(args: Fields): string {
  const { allowed_mime_types: types, file_size_limit: limit, max_files: files, is_public: isPublic } = args;
  const options = [
    Array.isArray(types) && types.length > 0 && `allowed_mime_types = [${types.map((type) => `"${type}"`).join(', ')}]`,
    typeof limit === 'number' && limit > 0 && `file_size_limit = ${limit} -- (${sizeText(limit)})`,
    typeof files === 'number' && files > 0 && `max_files = ${files}`,
    typeof isPublic === 'boolean' && `is_public = ${isPublic}`,
  ].filter((option) => option !== false);
  return `CREATE BUCKET "${textOf(args, 'bucket_name')}" WITH (\n  ${options.join(',\n  ')}\n);`;
}

function sizeText(bytes: number): string {
  const step = Math.min(3, Math.floor(Math.log(bytes) / Math.log(1024)));
  return `${Number((bytes / 1024 ** step).toFixed(2))} ${['Bytes', 'KB', 'MB', 'GB'][step]}`;
}
