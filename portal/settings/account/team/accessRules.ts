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

const HAND_PICKED = 'personalizado'

const PERMISSION_GROUPS = ['ver', 'trabajar', 'enviar', 'admin'] as const

/** The group in which the editor lists each permission, in this order. Without a group, nobody could grant it. */
const GROUP_OF: Record<Permission, (typeof PERMISSION_GROUPS)[number]> = {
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
const PERMISSIONS = Object.keys(GROUP_OF) as Permission[]

/** A member's access. Every save sends all five fields. */
export type Grant = Required<Omit<UserAccess, 'admin'>>
export type Choice = { value: string; label: string }

export function toGrant(access: UserAccess): Grant {
  const { perfil = HAND_PICKED, permisos = [], plataformas = null, comercios = null, empresas = null } = access
  return { perfil, permisos, plataformas, comercios, empresas }
}

export const groupOfferedPermissions = ({ permisos }: AccessMeta) =>
  PERMISSION_GROUPS.map((id) => ({
    id,
    permissions: PERMISSIONS.filter((name) => GROUP_OF[name] === id && name in permisos),
  })).filter(({ permissions }) => permissions.length > 0)

export function withProfile(grant: Grant, perfil: string, profiles: AccessMeta['perfiles']): Grant {
  const preset = perfil === HAND_PICKED ? undefined : profiles[perfil]?.permisos
  return { ...grant, perfil, permisos: preset ?? grant.permisos }
}

export function withPermissionToggled(grant: Grant, permission: Permission): Grant {
  return { ...grant, perfil: HAND_PICKED, permisos: toggleItem(grant.permisos, permission) }
}

/**
 * Makes a grant consistent after it was merged with a colleague's changes. If the user chose a profile, the grant gets
 * all permissions of that profile. If the user changed permissions and they differ from the profile, the grant
 * becomes a hand-picked one.
 */
export function keepProfileConsistent(
  merged: Grant,
  { perfil, permisos }: Partial<Grant>,
  profiles: AccessMeta['perfiles'],
): Grant {
  if (perfil) return withProfile(merged, perfil, profiles)
  const keepsProfile = !permisos || isDeepEqual(merged.permisos, profiles[merged.perfil]?.permisos)
  return keepsProfile ? merged : { ...merged, perfil: HAND_PICKED }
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
