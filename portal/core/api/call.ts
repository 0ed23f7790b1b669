// The one way to declare a server call, a row each:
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

/** For what keeps versions. A colleague may have gone back from `version` already, and no button brings a version back. */
export async function patchVersion(
  address: RequestPath,
  change: Parameters<typeof appliedIfChanged>[0],
  findNow: Parameters<typeof appliedIfChanged>[1],
  version: number,
) {
  if ('volver_version_anterior' in change) assertUnchanged((await findNow())?.version, version)
  return patch(address, change, appliedIfChanged(change, findNow, version))
}
