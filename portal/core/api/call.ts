// The one way to declare a server call, a row each:
//   conversation: (id: string) => get(path`/conversations/${id}`, replyWith<Conversation>({ turns: 'rows' })),
//   rename: (id: string, title: string) => patch(path`/conversations/${id}`, { title }),
import { mustBeAsShown } from './newest.ts'
import type { RequestPath } from './path.ts'
import { apiRequest } from './request.ts'
import { verbsOf } from './verbs.ts'
import { alters } from './write.ts'

export { path, withQuery } from './path.ts'
export { alters, removes, sets } from './write.ts'

export const { get, post, put, patch, del, ask } = verbsOf(apiRequest)

/** For what keeps versions. A colleague may have gone back from `version` already, and no button brings a version back. */
export async function patchVersion(
  address: RequestPath,
  change: Parameters<typeof alters>[0],
  findNow: Parameters<typeof alters>[1],
  version: number,
) {
  if ('volver_version_anterior' in change) mustBeAsShown((await findNow())?.version, version)
  return patch(address, change, alters(change, findNow, version))
}
