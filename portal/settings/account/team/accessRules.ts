import { joinWithDots } from '#base/text.ts'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { toggleItem } from '#base/values.ts'
import type { AccessMeta } from '#core/api/accountRecords.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import type { Permission, UserAccess } from '#core/api/sessionRecords.ts'
import type { Language } from '#locale/language.ts'
import { accessTexts } from '#locale/texts/access.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { textsIn, translateIfKnown } from '#locale/translate.ts'

const CUSTOM_PROFILE = 'personalizado'

const PERMISSION_GROUPS = ['ver', 'trabajar', 'enviar', 'admin'] as const

/** The heading under which the editor shows each permission. The permissions are shown in this order. */
const GROUP_BY_PERMISSION: Record<Permission, (typeof PERMISSION_GROUPS)[number]> = {
  ver_conciliacion: 'ver',
  ver_impuestos: 'ver',
  ver_documentos: 'ver',
  ver_facturacion: 'ver',
  ver_contabilidad: 'ver',
  editar_datos: 'trabajar',
  editar_tablero: 'trabajar',
  exportar: 'trabajar',
  editar_contabilidad: 'trabajar',
  emitir_facturas: 'enviar',
  enviar_facturas: 'enviar',
  enviar_correos: 'enviar',
  enviar_erp: 'enviar',
  conexiones: 'admin',
  automatizar: 'admin',
  aprobar_datos: 'admin',
  cerrar_ejercicio: 'admin',
}
const PERMISSIONS = Object.keys(GROUP_BY_PERMISSION) as Permission[]

/** A member's access. Every save sends all five fields. */
export type Grant = Required<Omit<UserAccess, 'admin'>>
export type Choice = { value: string; label: string }

export function toGrant(access: UserAccess): Grant {
  const { perfil = CUSTOM_PROFILE, permisos = [], plataformas = null, comercios = null, empresas = null } = access
  return { perfil, permisos, plataformas, comercios, empresas }
}

export const groupOfferedPermissions = ({ permisos }: AccessMeta) =>
  PERMISSION_GROUPS.map((id) => ({
    id,
    permissions: PERMISSIONS.filter((name) => GROUP_BY_PERMISSION[name] === id && name in permisos),
  })).filter(({ permissions }) => permissions.length > 0)

export function applyProfile(grant: Grant, perfil: string, profiles: AccessMeta['perfiles']): Grant {
  const preset = perfil === CUSTOM_PROFILE ? undefined : profiles[perfil]?.permisos
  return { ...grant, perfil, permisos: preset ?? grant.permisos }
}

export function togglePermission(grant: Grant, permission: Permission): Grant {
  return { ...grant, perfil: CUSTOM_PROFILE, permisos: toggleItem(grant.permisos, permission) }
}

/**
 * Makes the profile and the permissions agree after a merge with a colleague's changes. A profile that the user chose
 * sets its permissions. Permissions that the user changed turn the profile into the custom one, unless they still match
 * it.
 */
export function keepProfileConsistent(
  merged: Grant,
  { perfil, permisos }: Partial<Grant>,
  profiles: AccessMeta['perfiles'],
): Grant {
  if (perfil) return applyProfile(merged, perfil, profiles)
  const keepsProfile = !permisos || isDeepEqual(merged.permisos, profiles[merged.perfil]?.permisos)
  return keepsProfile ? merged : { ...merged, perfil: CUSTOM_PROFILE }
}

/**
 * Returns the groups, then the stores. Both are saved in the same list, where a group's name stands for all its stores.
 */
export function listStoreChoices(stores: StoreAlias[], groupLabel: string): Choice[] {
  const groups = new Set(stores.flatMap(({ grupo }) => grupo || []))
  return [
    ...[...groups].map((group) => ({ value: group, label: `${groupLabel} ${group}` })),
    ...stores.map(({ valor, nombre }) => ({ value: valor, label: nombre ? `${nombre} (${valor})` : valor })),
  ]
}

export function accessSummary(
  access: UserAccess,
  profiles?: AccessMeta['perfiles'],
  language: Language = 'es',
): string {
  const t = textsIn(language, accessTexts, accountTexts)
  const { perfil, plataformas, comercios } = toGrant(access)
  return joinWithDots(
    profiles?.[perfil]?.nombre || translateIfKnown(`perf.${perfil}`, language) || perfil,
    plataformas && `${plataformas.length} ${t(plataformas.length === 1 ? 'acc.n_platform' : 'acc.n_platforms')}`,
    comercios && `${comercios.length} ${t('acc.n_stores')}`,
  )
}
