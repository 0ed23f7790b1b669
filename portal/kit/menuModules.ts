import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useMemo } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { MenuModules, Permission } from '#core/api/sessionRecords.ts'
import { runUserAction } from '#core/api/write.ts'
import {
  BoxIcon,
  BuildingLibraryIcon,
  DocumentTextIcon,
  EnvelopeIcon,
  ReceiptIcon,
  StoreIcon,
  SuppliersIcon,
} from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'menu-modules'> {}
}

type MenuModule = { id: string; titulo: string; to: string; Icon: Icon; permission: Permission }

export const MENU_MODULE_LIST: readonly MenuModule[] = [
  { id: 'correo', titulo: 'Correo', to: '/correo', Icon: EnvelopeIcon, permission: 'enviar_correos' },
  { id: 'facturacion', titulo: 'Facturación', to: '/facturacion', Icon: ReceiptIcon, permission: 'ver_facturacion' },
  { id: 'bancos', titulo: 'Bancos', to: '/bancos/cuentas', Icon: BuildingLibraryIcon, permission: 'ver_conciliacion' },
  { id: 'libros', titulo: 'Libros', to: '/libros', Icon: DocumentTextIcon, permission: 'ver_contabilidad' },
  { id: 'stock', titulo: 'Stock', to: '/stock', Icon: BoxIcon, permission: 'ver_facturacion' },
  { id: 'pos', titulo: 'Punto de venta', to: '/pos', Icon: StoreIcon, permission: 'ver_facturacion' },
  { id: 'compras', titulo: 'Compras', to: '/compras', Icon: SuppliersIcon, permission: 'ver_facturacion' },
]

const NONE: string[] = []

const menuModulesQuery = queryOptions({
  queryKey: ['menu-modules'],
  queryFn: () => apiClient.menuModules(),
  staleTime: 60_000,
})

/** Returns what to save for the modules enabled at that moment, or undefined if there is nothing to change. */
type Change = (modulos: string[]) => MenuModules | undefined

/**
 * The modules that the user has enabled in the sidebar, and the order of its items. The functions reject if saving
 * fails.
 */
export function useMenuModules() {
  const cache = useQueryClient()
  const { data, isFetched } = useQuery(menuModulesQuery)
  const { mutateAsync: save, isPending: guardando } = useMutation({
    scope: { id: 'menu-modulos' },
    // Read the list only now, after earlier changes have been saved, so that quick changes do not undo each other.
    async mutationFn(change: Change) {
      if (!change((await cache.ensureQueryData(menuModulesQuery)).modulos ?? NONE)) return
      // Do not send the cached list: it may still have a module that the user has removed in another tab.
      const newest = await apiClient.menuModules()
      const menu = change(newest.modulos ?? NONE)
      if (!menu) {
        // The module has already been added on another device, but this sidebar does not show it yet.
        cache.setQueryData(menuModulesQuery.queryKey, newest)
        return
      }
      const saved = await runUserAction(() => apiClient.saveMenuModules(menu))
      // If the response omits a list, keep the one that was sent. If it counted as empty, the next change would save it
      // as empty.
      cache.setQueryData(menuModulesQuery.queryKey, { ...menu, ...saved })
    },
  })
  const changes = useMemo(
    () => ({
      agregar: (id: string) => save((modulos) => (modulos.includes(id) ? undefined : { modulos: [...modulos, id] })),
      quitar: (id: string) => save((modulos) => ({ modulos: modulos.filter((other) => other !== id) })),
      guardarOrden: (orden: string[]) => save((modulos) => ({ modulos, orden })),
    }),
    [save],
  )
  const modulos = data?.modulos ?? NONE
  return {
    modulos,
    orden: data?.orden ?? NONE,
    cargado: data !== undefined,
    // Only until the first response or error. If a retry counted as loading too, the sidebar's rows would unmount and
    // mount again, which starts the next retry, and so on.
    cargando: !isFetched,
    tiene: (id: string) => modulos.includes(id),
    guardando,
    ...changes,
  }
}
