// The one way to declare a server call, a row each:
//   conversation: (id: string) => get(path`/conversations/${id}`, replyWith<Conversation>({ turns: 'rows' })),
//   rename: (id: string, title: string) => patch(path`/conversations/${id}`, { title }),
import { apiRequest } from './request.ts'
import { verbsOf } from './verbs.ts'

export { path, withQuery } from './path.ts'
export { alters, sets } from './write.ts'

export const { get, post, put, patch, del, ask } = verbsOf(apiRequest)
