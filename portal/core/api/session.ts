import { asText } from '#base/values.ts'
import type { Region } from '#locale/regions.ts'
import { applyRegion } from '../applyRegion.ts'
import { get, path, post, put } from './call.ts'
import { UnexpectedAnswer } from './errors.ts'
import type { Newest } from './newest.ts'
import type { Appearance, AuthStatus, CurrentUser, MenuModules, ServerInfo } from './sessionRecords.ts'

const region = () => get<{ actual?: Region; paises: Region[] }>(path`/auth/region`)
const appearance = () => get<Appearance>(path`/auth/appearance`)

export const sessionCalls = {
  info: () => get<ServerInfo>(path`/info`),
  async authStatus() {
    const status = await get<AuthStatus>(path`/auth/status`)
    applyRegion(status.user?.region)
    return status
  },
  async me() {
    const user = await get<CurrentUser>(path`/auth/me`)
    // Another record would pass for another user, and what this one has typed would go.
    if (!asText(user.username)) throw new UnexpectedAnswer(user)
    applyRegion(user.region)
    return user
  },
  logout: () => post(path`/auth/logout`),
  selectCompany: (empresa: string | null) => post<{ empresa: string | null }>(path`/auth/company`, { empresa }),
  region,
  saveRegion: (pais: string) =>
    put<{ actual: Region }>(
      path`/auth/region`,
      { pais },
      {
        async seen() {
          const { actual } = await region()
          return actual?.codigo === pais && { actual }
        },
      },
    ),
  saveEspacio: (workspace: Newest<{ nombre: string; cuenta: 'personal' | 'empresa' }>) =>
    put(path`/auth/espacio`, workspace),
  menuModules: () => get<MenuModules>(path`/auth/menu-modules`),
  saveMenuModules: (menu: MenuModules) => put<MenuModules>(path`/auth/menu-modules`, menu),
  appearance,
  saveAppearance: (theme: string) =>
    put<Appearance>(
      path`/auth/appearance`,
      { theme },
      {
        async seen() {
          const stored = await appearance()
          return stored.theme === theme && stored
        },
      },
    ),
}
