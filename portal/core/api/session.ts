import type { Region } from '#locale/regions.ts'
import { applyRegion } from '../applyRegion.ts'
import { anyRecord, replyWith } from './answers.ts'
import { get, path, post, put } from './call.ts'
import type { Newest } from './newest.ts'
import type { Appearance, AuthStatus, CurrentUser, MenuModules, ServerInfo } from './sessionRecords.ts'

const region = () => get(path`/auth/region`, replyWith<{ actual?: Region; paises: Region[] }>({ paises: 'rows' }))
const appearance = () => get(path`/auth/appearance`, replyWith<Appearance>({}))

async function authStatus() {
  const status = await get(path`/auth/status`, replyWith<AuthStatus>({}))
  applyRegion(status.user?.region)
  return status
}

export const sessionCalls = {
  info: () => get(path`/info`, replyWith<ServerInfo>({})),
  authStatus,
  async me() {
    // Another record would pass for another user, and what this one has typed would go.
    const user = await get(path`/auth/me`, replyWith<CurrentUser>({ username: 'text' }))
    applyRegion(user.region)
    return user
  },
  logout: () => post(path`/auth/logout`, undefined, { seen: async () => !(await authStatus()).user }),
  selectCompany: (empresa: string | null) =>
    post(path`/auth/company`, { empresa }, { reads: true, answer: replyWith<{ empresa: string | null }>({}) }),
  region,
  saveRegion: (pais: string) =>
    put(
      path`/auth/region`,
      { pais },
      {
        answer: replyWith<{ actual: Region }>({ actual: 'made' }),
        async seen() {
          const { actual } = await region()
          return actual?.codigo === pais && { actual }
        },
      },
    ),
  saveEspacio: (workspace: Newest<{ nombre: string; cuenta: 'personal' | 'empresa' }>) =>
    put(path`/auth/espacio`, workspace),
  menuModules: () => get(path`/auth/menu-modules`, anyRecord<MenuModules>),
  saveMenuModules: (menu: MenuModules) => put(path`/auth/menu-modules`, menu, { answer: anyRecord<MenuModules> }),
  appearance,
  saveAppearance: (theme: string) =>
    put(
      path`/auth/appearance`,
      { theme },
      {
        answer: replyWith<Appearance>({ theme: 'text' }),
        async seen() {
          const stored = await appearance()
          return stored.theme === theme && stored
        },
      },
    ),
}
