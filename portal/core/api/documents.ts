/*
 * Sends supplier documents to the server and manages the destinations and automations that process
 * them. One request, `fetchDocuments`, returns all three lists. The writes to destinations and
 * automations read it again after a lost response to see whether the change is there, except where
 * repeating the write is declared harmless.
 */
import { appliedIfChanged, appliedIfSaved, get, patch, path, post } from './call.ts'
import type { Id, PauseOrDelete } from './commonRecords.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import type {
  DestinationChange,
  DestinationTest,
  DestinationToSave,
  DocumentDestination,
  DocumentsOverview,
  DocumentUploadFile,
  DocumentUploadResult,
} from './documentRecords.ts'
import { responseWith, rows } from './responseChecks.ts'

const fetchDocuments = () =>
  get(
    path`/documents`,
    responseWith<DocumentsOverview>({ documentos: 'rows', destinos: 'rows', automatizaciones: 'rows' }),
  )
const fetchDestinations = async () => (await fetchDocuments()).destinos

/**
 * `now` is undefined if the destination is gone. That proves a deletion, but not the other two
 * changes: a removed mapping needs a destination that still exists, and undefined never equals the
 * boolean `envio_real`.
 */
const isChangeApplied = (change: DestinationChange, now?: DocumentDestination) => {
  if ('borrar' in change) return !now
  return 'quitar_mapeo' in change ? now && !now.mapeo : now?.envio_real === change.envio_real
}

export const documentCalls = {
  documents: fetchDocuments,
  // Results come per file, and each can have its own `error`, so a successful call does not mean
  // that each file was processed.
  uploadDocuments: (files: DocumentUploadFile[]) =>
    post(
      path`/documents/upload`,
      { files },
      { response: responseWith<{ resultados: DocumentUploadResult[] }>({ resultados: 'rows' }) },
    ),
  destinationsList: () => get(path`/destinations`, rows<{ id: Id; nombre: string }>),
  /**
   * Names of destinations are unique. So after a lost response, a destination with this name shows that the server has
   * saved it.
   */
  saveDestination: (destination: MergedWithNewest<DestinationToSave>) =>
    post(
      path`/destinations`,
      destination,
      destination.id
        ? { idempotent: true }
        : appliedIfSaved<DocumentDestination>(
            { tipo: destination.tipo, nombre: destination.nombre },
            fetchDestinations,
          ),
    ),
  updateDestination: (id: Id, change: DestinationChange) =>
    patch(path`/destinations/${id}`, change, {
      wasApplied: async () =>
        isChangeApplied(
          change,
          (await fetchDestinations()).find((destination) => destination.id === id),
        ),
    }),
  // A failed test is a normal reply with `ok` false and the reason in `detalle`, so callers must
  // check `ok`.
  testDestination: (id: Id) =>
    post(path`/destinations/${id}/test`, undefined, { idempotent: true, response: responseWith<DestinationTest>({}) }),
  // The lookup gives undefined once the automation is gone, which is what a deletion leaves
  // behind.
  updateAutomation: (id: Id, change: PauseOrDelete) =>
    patch(
      path`/automations/${id}`,
      change,
      appliedIfChanged(change, async () =>
        (await fetchDocuments()).automatizaciones.find((automation) => automation.id === id),
      ),
    ),
}
