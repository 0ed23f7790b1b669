// Declare every server call with these functions, one line each:
//   conversation: (id: string) => get(path`/conversations/${id}`, responseWith<Conversation>({ turns: 'rows' })),
//   rename: (id: string, title: string) => patch(path`/conversations/${id}`, { title }),
import { assertUnchanged } from './concurrentChanges.ts'
import type { RequestPath } from './path.ts'
import { apiRequest } from './request.ts'
import { createRequestMethods } from './requestMethods.ts'
import { appliedIfChanged } from './write.ts'

export { path, withQuery } from './path.ts'
export { appliedIfChanged, appliedIfRemoved, appliedIfSaved } from './write.ts'

export const { get, post, put, patch, del, postReadOnly } = createRequestMethods(apiRequest)

/**
 * Changes a record that has versions. `version` is the version that the user saw. Before going back to the previous
 * version, checks that no colleague has just done so. Otherwise the record would go back two versions for good.
 */
export async function patchVersionedRecord(
  path: RequestPath,
  change: Parameters<typeof appliedIfChanged>[0],
  fetchRecord: Parameters<typeof appliedIfChanged>[1],
  version: number,
) {
  if ('volver_version_anterior' in change) assertUnchanged((await fetchRecord())?.version, version)
  return patch(path, change, appliedIfChanged(change, fetchRecord, version))
}
