import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject } from '#core/api/objectRecords.ts'
import { warnOfDoubt } from '#kit/actions/warnOfDoubt.ts'
import { getLanguage } from '#locale/language.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { textsIn } from '#locale/translate.ts'
import { changedValues, type Texts } from './fieldValues.ts'

/** Sent twice it would make two rows, so a failure that leaves the outcome open says so. */
export const createRow = ({ clave }: DataObject, texts: Texts) =>
  apiClient
    .createObjRow(clave, changedValues(texts))
    .catch(warnOfDoubt(textsIn(getLanguage(), objectTexts)('object.row_unsure')))
