import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject } from '#core/api/objectRecords.ts'
import { changedValues, type Texts } from './fieldValues.ts'

export const createRow = ({ clave }: DataObject, texts: Texts) => apiClient.createObjRow(clave, changedValues(texts))
