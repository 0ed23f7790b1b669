import { apiClient } from '#core/api/apiClient.ts'
import { errorMessage, isOutage } from '#core/api/errors.ts'
import type { DataObject } from '#core/api/objectRecords.ts'
import { getLanguage } from '#locale/language.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { textsIn } from '#locale/translate.ts'
import { changedValues, type Texts } from './fieldValues.ts'

/** Sent twice it would make two rows, so a failure that leaves the outcome open says so. */
export async function createRow({ clave }: DataObject, texts: Texts) {
  try {
    return await apiClient.createObjRow(clave, changedValues(texts))
  } catch (cause) {
    if (!isOutage(cause)) throw cause
    const t = textsIn(getLanguage(), objectTexts)
    throw new Error(t('object.row_unsure', { reason: errorMessage(cause) }), { cause })
  }
}
