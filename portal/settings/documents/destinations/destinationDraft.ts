// The values of a destination's form, and their conversion to a request.
import type {
  DestinationAuth,
  DestinationConfig,
  DestinationKind,
  DestinationToSave,
  DocumentDestination,
} from '#core/api/documentRecords.ts'
import type { documentTexts } from '#locale/texts/documents.ts'
import type { TextKey } from '#locale/translate.ts'

export const DEFAULT_PORT = 1521
export const DEFAULT_TABLES = { tabla_cabecera: 'XX_AP_BRIVOK_INV_HEADERS', tabla_lineas: 'XX_AP_BRIVOK_INV_LINES' }

/** A way to sign in at the destination. A `product` is a brand name, which is not translated. */
type AuthKind = { secret?: 'password' | 'token' } & ({ label: TextKey<typeof documentTexts> } | { product: string })

export const DESTINATION_AUTH_KINDS: Record<DestinationAuth, AuthKind> = {
  ninguna: { label: 'doc.auth_none' },
  bearer: { label: 'doc.auth_bearer', secret: 'token' },
  basica: { label: 'doc.auth_basic', secret: 'password' },
  encabezado: { label: 'doc.auth_header', secret: 'token' },
  sap_b1: { product: 'SAP Business One (Service Layer)', secret: 'password' },
  sap_odata: { product: 'SAP S/4HANA (OData)', secret: 'password' },
}

export const getSecretKind = (tipo: DestinationKind, auth: DestinationAuth = 'ninguna') =>
  tipo === 'oracle_ebs' ? 'password' : DESTINATION_AUTH_KINDS[auth]?.secret

/**
 * Whether a table name is safe in an SQL statement. It may contain accents, a schema and a database link. Between
 * double quotes, it may contain any other character.
 */
export const isSafeTableName = (name: string) =>
  /^([\p{L}\w$#]+|"[^"]+")(\.([\p{L}\w$#]+|"[^"]+"))?(@[\w$#.]+)?$/u.test(name)

export const getDestinationDefaults = (tipo: DestinationKind) => ({
  tipo,
  adjuntar_pdf: tipo === 'oracle_ebs',
  omitir_negativos: tipo === 'oracle_ebs',
})

export function toDestinationDraft(destination?: DocumentDestination) {
  const { nombre = '', tipo = 'oracle_ebs', config = {}, credenciales } = destination ?? {}
  const defaults = getDestinationDefaults(tipo)
  return {
    nombre,
    tipo,
    host: config.host ?? '',
    puerto: String(config.puerto ?? DEFAULT_PORT),
    servicio: config.servicio ?? '',
    empresa: config.empresa ?? '',
    tabla_cabecera: config.tabla_cabecera ?? DEFAULT_TABLES.tabla_cabecera,
    tabla_lineas: config.tabla_lineas ?? DEFAULT_TABLES.tabla_lineas,
    url: config.url ?? '',
    autenticacion: config.autenticacion ?? 'sap_b1',
    encabezado: config.encabezado ?? '',
    login_url: config.login_url ?? '',
    company_db: config.company_db ?? '',
    usuario: credenciales?.usuario ?? '',
    clave: '',
    token: '',
    adjuntar_pdf: config.adjuntar_pdf ?? defaults.adjuntar_pdf,
    omitir_negativos: config.omitir_negativos ?? defaults.omitir_negativos,
  }
}

export type DestinationDraft = ReturnType<typeof toDestinationDraft>
export type TableKey = keyof typeof DEFAULT_TABLES

/** Returns the typed table name, or the default one if the input is empty. */
export const tableNameOf = (draft: DestinationDraft, table: TableKey) => draft[table].trim() || DEFAULT_TABLES[table]

const trimOrUndefined = (text: string) => text.trim() || undefined

const toOracleConfig = (draft: DestinationDraft): DestinationConfig => ({
  host: draft.host.trim(),
  puerto: Number(draft.puerto) || DEFAULT_PORT,
  servicio: draft.servicio.trim(),
  empresa: trimOrUndefined(draft.empresa),
  tabla_cabecera: tableNameOf(draft, 'tabla_cabecera'),
  tabla_lineas: tableNameOf(draft, 'tabla_lineas'),
})

const toApiConfig = (draft: DestinationDraft): DestinationConfig => ({
  url: draft.url.trim(),
  autenticacion: draft.autenticacion,
  encabezado: trimOrUndefined(draft.encabezado),
  login_url: trimOrUndefined(draft.login_url),
  company_db: trimOrUndefined(draft.company_db),
})

export function toDestinationRequest(draft: DestinationDraft): DestinationToSave {
  const { nombre, tipo, usuario, clave, token, adjuntar_pdf, omitir_negativos } = draft
  const config = { ...(tipo === 'api' ? toApiConfig(draft) : toOracleConfig(draft)), adjuntar_pdf, omitir_negativos }
  return { nombre: nombre.trim(), tipo, config, usuario, clave: clave || undefined, token: token || undefined }
}
