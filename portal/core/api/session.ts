import { asText } from '#base/values.ts'
import type { Region } from '#locale/regions.ts'
import { applyRegion } from '../applyRegion.ts'
import { get, path, post, put } from './call.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import { anyRecord, responseWith } from './responseChecks.ts'
import type { Appearance, AuthStatus, CurrentUser, MenuModules, ServerInfo } from './sessionRecords.ts'

const fetchRegion = () =>
  get(path`/auth/region`, responseWith<{ actual?: Region; paises: Region[] }>({ paises: 'rows' }))
const fetchAppearance = () => get(path`/auth/appearance`, anyRecord<Appearance>)

async function fetchAuthStatus() {
  const status = await get(path`/auth/status`, responseWith<AuthStatus>({}))
  applyRegion(status.user?.region)
  return status
}

export const sessionCalls = {
  info: () => get(path`/info`, responseWith<ServerInfo>({})),
  authStatus: fetchAuthStatus,
  async me(): Promise<CurrentUser> {
    const user = await get(path`/auth/me`, responseWith<CurrentUser>({}))
    applyRegion(user.region)
    // The server may send null in place of a missing list. Every screen reads the companies and would crash.
    return { ...user, username: asText(user.username), empresas: user.empresas ?? undefined }
  },
  logout: () => post(path`/auth/logout`, undefined, { wasApplied: async () => !(await fetchAuthStatus()).user }),
  selectCompany: (empresa: string | null) =>
    post(path`/auth/company`, { empresa }, { readOnly: true, response: responseWith<{ empresa: string | null }>({}) }),
  region: fetchRegion,
  saveRegion: (pais: string) =>
    put(
      path`/auth/region`,
      { pais },
      {
        response: responseWith<{ actual: Region }>({ actual: 'nonEmptyRecord' }),
        async wasApplied() {
          const { actual } = await fetchRegion()
          return actual?.codigo === pais && { actual }
        },
      },
    ),
  saveEspacio: (workspace: MergedWithNewest<{ nombre: string; cuenta: 'personal' | 'empresa' }>) =>
    put(path`/auth/espacio`, workspace),
  menuModules: () => get(path`/auth/menu-modules`, anyRecord<MenuModules>),
  saveMenuModules: (menu: MenuModules) => put(path`/auth/menu-modules`, menu, { response: anyRecord<MenuModules> }),
  appearance: fetchAppearance,
  saveAppearance: (theme: string) =>
    put(
      path`/auth/appearance`,
      { theme },
      {
        response: responseWith<Appearance>({ theme: 'text' }),
        async wasApplied() {
          const stored = await fetchAppearance()
          return stored.theme === theme && stored
        },
      },
    ),
}
