import type { Units } from '#locale/money.ts'
import type { Id } from './commonRecords.ts'

/** `estado` is `enviado`, `duplicado` (the destination already had the document), or any other value for a failure. */
export type DocumentSending = { destino: string; estado: string }

/** A supplier's bill with the data read from its file. The total is in the currency of the company's region. */
export type InboxDocument = {
  id: Id
  emisor: string
  numero: string
  cliente: string | null
  fecha: string
  total: Units | null
  valido: boolean
  errores: string[]
  envios: DocumentSending[]
}

/** A file to upload. An XML file is sent as `text`, a PDF as `data` in Base64. */
export type DocumentUploadFile = { name: string; text: string } | { name: string; data: string }

export type DocumentUploadResult = {
  archivo: string
  /** The kind of document, if it was recognized. */
  reconocido?: string | null
  /** What the server did with the document. */
  resultado?: string | null
  error?: string
}

export type DestinationKind = 'oracle_ebs' | 'api'
export type DestinationAuth = 'ninguna' | 'bearer' | 'basica' | 'encabezado' | 'sap_b1' | 'sap_odata'

export type DestinationConfig = {
  host?: string
  puerto?: number
  servicio?: string
  empresa?: string
  tabla_cabecera?: string
  tabla_lineas?: string
  url?: string
  autenticacion?: DestinationAuth
  encabezado?: string
  login_url?: string
  company_db?: string
  adjuntar_pdf?: boolean
  omitir_negativos?: boolean
}

export type DestinationTest = { ok: boolean; detalle: string }

export type DocumentDestination = {
  id: Id
  nombre: string
  tipo: DestinationKind
  config: DestinationConfig
  credenciales?: { usuario?: string; clave_cargada?: boolean; token_cargado?: boolean }
  /** If false, sending to this destination is only simulated. */
  envio_real: boolean
  mapeo?: { version: number }
  ultimo_test?: DestinationTest
}

/** A destination to save. A new one has no `id`. `clave` and `token` are sent only if the user typed them. */
export type DestinationToSave = Pick<DocumentDestination, 'nombre' | 'tipo' | 'config'> & {
  id?: Id
  usuario: string
  clave?: string
  token?: string
}

export type DestinationChange = { envio_real: boolean } | { quitar_mapeo: true } | { borrar: true }

export type DocumentAutomation = {
  id: Id
  /** The kind of document that the automation processes. */
  nombre: string
  /** The name of the destination. Null if the automation only reads the documents. */
  destino: string | null
  documentos: number
  enviados: number
  fallas: number
  activo: boolean
  ultimo_error?: string
}

export type DocumentsOverview = {
  /** The documents read most recently. Uploaded files that could not be read are stored, but not listed. */
  documentos: InboxDocument[]
  destinos: DocumentDestination[]
  automatizaciones: DocumentAutomation[]
}
