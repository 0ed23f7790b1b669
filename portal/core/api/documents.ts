import { get, patch, path, post } from './call.ts'
import type { Id, PauseOrDelete } from './commonRecords.ts'
import type {
  DestinationChange,
  DestinationTest,
  DocumentsOverview,
  DocumentUploadFile,
  DocumentUploadResult,
  SavedDestination,
} from './documentRecords.ts'

export const documentCalls = {
  documents: () => get<DocumentsOverview>(path`/documents`),
  uploadDocuments: (files: DocumentUploadFile[]) =>
    post<{ resultados: DocumentUploadResult[] }>(path`/documents/upload`, { files }),
  destinationsList: () => get<Array<{ id: Id; nombre: string }>>(path`/destinations`),
  saveDestination: (destination: SavedDestination) => post(path`/destinations`, destination),
  updateDestination: (id: Id, change: DestinationChange) => patch(path`/destinations/${id}`, change),
  testDestination: (id: Id) => post<DestinationTest>(path`/destinations/${id}/test`),
  updateAutomation: (id: Id, change: PauseOrDelete) => patch(path`/automations/${id}`, change),
}
