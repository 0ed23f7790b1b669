import { get, patch, path, post } from './call.ts'
import type { Fields, Id, PauseOrDelete } from './commonRecords.ts'

/** An XML file travels as `text`, a PDF as `data`. */
export type DocumentUpload = { name: string; text: string } | { name: string; data: string }

/** A new one has no `id`; `clave` and `token` travel only when they were typed. */
export type DestinationForm = {
  id?: Id
  nombre: string
  tipo: string
  config: Fields
  usuario?: string
  clave?: string
  token?: string
}

type DestinationChange = { envio_real: boolean } | { quitar_mapeo: true } | { borrar: true }

export const documentCalls = {
  documents: () => get<{ destinos: unknown[] }>(path`/documents`),
  uploadDocuments: (files: DocumentUpload[]) => post<{ resultados: unknown[] }>(path`/documents/upload`, { files }),
  destinationsList: () => get(path`/destinations`),
  saveDestination: (destination: DestinationForm) => post(path`/destinations`, destination),
  updateDestination: (id: Id, change: DestinationChange) => patch(path`/destinations/${id}`, change),
  testDestination: (id: Id) => post(path`/destinations/${id}/test`),
  updateAutomation: (id: Id, change: PauseOrDelete) => patch(path`/automations/${id}`, change),
}
