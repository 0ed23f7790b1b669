// The form's values, and how they become a request.
import type {
  DestinationAuth,
  DestinationConfig,
  DestinationKind,
  DocumentDestination,
  SavedDestination,
} from '#core/api/documentRecords.ts'
import type { documentTexts } from '#locale/texts/documents.ts'
import type { TextKey } from '#locale/translate.ts'

export const DEFAULT_PORT = 1521
export const DEFAULT_TABLES = { tabla_cabecera: 'XX_AP_BRIVOK_INV_HEADERS', tabla_lineas: 'XX_AP_BRIVOK_INV_LINES' }

/** A `product` has the same name in every language. */
type AuthKind = { asks?: 'password' | 'token' } & ({ label: TextKey<typeof documentTexts> } | { product: string })

export const DESTINATION_AUTH_KINDS: Record<DestinationAuth, AuthKind> = {
  ninguna: { label: 'doc.auth_none' },
  bearer: { label: 'doc.auth_bearer', asks: 'token' },
  basica: { label: 'doc.auth_basic', asks: 'password' },
  encabezado: { label: 'doc.auth_header', asks: 'token' },
  sap_b1: { product: 'SAP Business One (Service Layer)', asks: 'password' },
  sap_odata: { product: 'SAP S/4HANA (OData)', asks: 'password' },
}

export const secretAsked = (tipo: DestinationKind, auth: DestinationAuth = 'ninguna') =>
  tipo === 'oracle_ebs' ? 'password' : DESTINATION_AUTH_KINDS[auth]?.asks

/** Whether a table name is safe in an SQL statement. It may contain accents, a schema and a database link. */
export const isTableName = (name: string) => /^[\p{L}\w$#]+(\.[\p{L}\w$#]+)?(@[\w$#.]+)?$/u.test(name)

export const kindDefaults = (tipo: DestinationKind) => ({
  tipo,
  adjuntar_pdf: tipo === 'oracle_ebs',
  omitir_negativos: tipo === 'oracle_ebs',
})

export function draftOf(destination?: DocumentDestination) {
  const { nombre = '', tipo = 'oracle_ebs', config = {}, credenciales } = destination ?? {}
  const usual = kindDefaults(tipo)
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
    adjuntar_pdf: config.adjuntar_pdf ?? usual.adjuntar_pdf,
    omitir_negativos: config.omitir_negativos ?? usual.omitir_negativos,
  }
}

export type Draft = ReturnType<typeof draftOf>
export type Table = keyof typeof DEFAULT_TABLES

/** Returns the typed table name, or the default one if the input is empty. */
export const tableOf = (draft: Draft, table: Table) => draft[table].trim() || DEFAULT_TABLES[table]

const filled = (text: string) => text.trim() || undefined

const oracleConfig = (draft: Draft): DestinationConfig => ({
  host: draft.host.trim(),
  puerto: Number(draft.puerto) || DEFAULT_PORT,
  servicio: draft.servicio.trim(),
  empresa: filled(draft.empresa),
  tabla_cabecera: tableOf(draft, 'tabla_cabecera'),
  tabla_lineas: tableOf(draft, 'tabla_lineas'),
})

const apiConfig = (draft: Draft): DestinationConfig => ({
  url: draft.url.trim(),
  autenticacion: draft.autenticacion,
  encabezado: filled(draft.encabezado),
  login_url: filled(draft.login_url),
  company_db: filled(draft.company_db),
})

export function requestOf(draft: Draft): SavedDestination {
  const { nombre, tipo, usuario, clave, token, adjuntar_pdf, omitir_negativos } = draft
  const config = { ...(tipo === 'api' ? apiConfig(draft) : oracleConfig(draft)), adjuntar_pdf, omitir_negativos }
  return { nombre: nombre.trim(), tipo, config, usuario, clave: clave || undefined, token: token || undefined }
}
