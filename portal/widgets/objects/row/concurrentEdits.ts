import { apiClient } from '#core/api/apiClient.ts'
import type { DataObject, FieldChange, HistoryEntry, ObjectRow } from '#core/api/objectRecords.ts'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { getLanguage } from '#locale/language.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { textsIn } from '#locale/translate.ts'

/**
 * Returns the entries of the row's history since the user opened it. Returns none if the history fails to load: if
 * there is a problem, the save that follows will report it.
 */
export async function fetchChangesSinceOpened(
  { clave }: DataObject,
  { id, actualizado }: ObjectRow,
): Promise<HistoryEntry[]> {
  const entries = await apiClient.objRowHistory(clave, id).catch(() => [])
  return entries.filter(({ at }) => Date.parse(at) > Date.parse(actualizado ?? ''))
}

export function isRemovedAfter(changes: HistoryEntry[]): boolean {
  const last = changes
    .filter(({ accion }) => accion === 'baja' || accion === 'restauracion')
    .toSorted((a, b) => Date.parse(a.at) - Date.parse(b.at))
    .at(-1)
  return last?.accion === 'baja'
}

/**
 * Asks for a confirmation if saving the fields `keys` would overwrite a colleague's newer values. Resolves to false if
 * the user cancels. If you pass `displayed`, the values that the user sees, changes to those same values are ignored:
 * the server's times may make them look newer than the row.
 */
export async function confirmOverwrite(
  newEntries: HistoryEntry[],
  { campos }: DataObject,
  keys: string[],
  user?: CurrentUser,
  displayed?: ObjectRow['valores'],
) {
  const fields = campos.filter(({ clave }) => keys.includes(clave))
  const othersEntries = newEntries.filter(
    ({ usuario }) => !usuario || (usuario !== user?.name && usuario !== user?.username),
  )
  // The server may name a field by its key or by its label.
  const findOverwrittenField = ({ campo, despues }: FieldChange) =>
    fields.find(
      ({ clave, nombre }) =>
        [clave, nombre].includes(campo) && !(displayed && (displayed[clave] ?? '') === (despues ?? '')),
    )
  const conflict = othersEntries.find(({ cambios = [] }) => cambios.some(findOverwrittenField))
  if (!conflict) return true
  const t = textsIn(getLanguage(), objectTexts)
  const overwritten = new Set(othersEntries.flatMap(({ cambios = [] }) => cambios.map(findOverwrittenField)))
  const names = fields.filter((field) => overwritten.has(field)).map(({ nombre }) => nombre)
  return confirmDialog({
    message: t('object.overtaken', { who: conflict.usuario || t('object.somebody'), fields: names.join(', ') }),
    confirm: t('object.keep_mine'),
  })
}
