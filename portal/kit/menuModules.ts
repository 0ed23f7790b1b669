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

/** Receives the enabled modules, and returns what to save. Returns undefined if there is nothing to change. */
type MenuChange = (modulos: string[]) => MenuModules | undefined

/**
 * Returns the modules that the user has enabled in the sidebar, and the order of the sidebar's items. The functions
 * that change them reject if saving fails.
 */
export function useMenuModules() {
  const cache = useQueryClient()
  const { data, isFetched } = useQuery(menuModulesQuery)
  const { mutateAsync: save, isPending: guardando } = useMutation({
    scope: { id: 'menu-modulos' },
    // Read the list only now, after earlier changes have been saved, so that quick changes do not undo each other.
    async mutationFn(change: MenuChange) {
      if (!change((await cache.ensureQueryData(menuModulesQuery)).modulos ?? NONE)) return
      // Do not send the cached list: it may still have a module that the user has removed in another tab.
      const newest = await apiClient.menuModules()
      const menu = change(newest.modulos ?? NONE)
      if (!menu) {
        // The user has already added the module on another device. Update this sidebar, which does not show the module
        // yet.
        cache.setQueryData(menuModulesQuery.queryKey, newest)
        return
      }
      const saved = await runUserAction(() => apiClient.saveMenuModules(menu))
      // If the response omits a list, keep the list that was sent. Otherwise the next change would save an empty list.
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
    // Stays false during a retry. Otherwise each retry would unmount the rows of the sidebar, and mounting them again
    // would start the next retry.
    cargando: !isFetched,
    tiene: (id: string) => modulos.includes(id),
    guardando,
    ...changes,
  }
}
