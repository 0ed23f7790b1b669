import { replyWith, rows } from './answers.ts'
import { alters, get, patch, path, post, sets } from './call.ts'
import type { Id, PauseOrDelete } from './commonRecords.ts'
import type {
  DestinationChange,
  DestinationTest,
  DocumentDestination,
  DocumentsOverview,
  DocumentUploadFile,
  DocumentUploadResult,
  SavedDestination,
} from './documentRecords.ts'
import type { Newest } from './newest.ts'

const documents = () =>
  get(
    path`/documents`,
    replyWith<DocumentsOverview>({ documentos: 'rows', destinos: 'rows', automatizaciones: 'rows' }),
  )
const destinations = async () => (await documents()).destinos

const isChanged = (change: DestinationChange, now?: DocumentDestination) => {
  if ('borrar' in change) return !now
  return 'quitar_mapeo' in change ? now && !now.mapeo : now?.envio_real === change.envio_real
}

export const documentCalls = {
  documents,
  uploadDocuments: (files: DocumentUploadFile[]) =>
    post(
      path`/documents/upload`,
      { files },
      { answer: replyWith<{ resultados: DocumentUploadResult[] }>({ resultados: 'rows' }) },
    ),
  destinationsList: () => get(path`/destinations`, rows<{ id: Id; nombre: string }>),
  /** No two have the same name. */
  saveDestination: (destination: Newest<SavedDestination>) =>
    post(
      path`/destinations`,
      destination,
      destination.id
        ? { keyed: true }
        : sets<DocumentDestination>({ tipo: destination.tipo, nombre: destination.nombre }, destinations),
    ),
  updateDestination: (id: Id, change: DestinationChange) =>
    patch(path`/destinations/${id}`, change, {
      seen: async () =>
        isChanged(
          change,
          (await destinations()).find((one) => one.id === id),
        ),
    }),
  testDestination: (id: Id) =>
    post(path`/destinations/${id}/test`, undefined, { keyed: true, answer: replyWith<DestinationTest>({}) }),
  updateAutomation: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/automations/${id}`,
      change,
      alters(change, async () => (await documents()).automatizaciones.find((one) => one.id === id)),
    ),
}
