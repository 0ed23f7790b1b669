import { useInsertionEffect, useRef, useState } from 'react'
import { addFullStop, capitalize } from '#base/text.ts'
import { isDeepEqual, threeWayMerge } from '#base/threeWayMerge.ts'
import { assertUnchanged, mergeWithNewest, type Snapshot } from '#core/api/concurrentChanges.ts'
import type { CompanyEntry } from '#core/api/sessionRecords.ts'
import { getChosenCompany, getCompanyForNewRecords } from '#core/session.ts'
import { screenLanguage } from '#locale/language.ts'
import { draftTexts } from '#locale/texts/drafts.ts'
import { textsIn } from '#locale/translate.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'
import { useFormRecovery } from '../unsaved/formRecovery.ts'
import type { FieldChange } from './fieldChange.ts'
import { useLeaveCheck } from './useLeaveCheck.ts'

/** The return value of `useDraft`, for components that render a part of the form. */
export type Draft<Values extends object> = ReturnType<typeof useDraft<Values>>

export type DraftOptions<Values extends object, RelatedData = unknown> = {
  /**
   * A unique name for the form. With it, unsaved text survives a lost session, a reload or a closed tab: the user can
   * restore it when the form is shown again.
   */
  name?: string
  /** False if losing the text does not matter, for example because the form is collapsed. */
  warnOnLeave?: boolean
  /** The text of the confirmation dialog, which says what the user would lose. Omit it if the default text fits. */
  message?: string
  busy?: boolean
  keptAcrossViews?: boolean
  /**
   * Fields with a default that may change while the form is open, such as today's date. They show the current default
   * until the user starts typing.
   */
  presets?: Array<keyof Values>
  /**
   * Data that the write depends on and that a colleague may change while the user is typing. `snapshot` keeps this data
   * as it was when the user started typing.
   */
  relatedData?: RelatedData
  /**
   * True while the form proposes values, such as an amount, that the user can send without typing. `snapshot` then
   * keeps `relatedData` as it was at the first proposal.
   */
  hasProposal?: boolean
}

type Form<Values> = Record<'stored' | 'base' | 'values', Values> & { isTyping: boolean; company?: CompanyEntry }

const fieldNamesOf = <Values extends object>(values: Values) => Object.keys(values) as Array<keyof Values>

function pickFields<Values extends object>(values: Values, names: Array<keyof Values>) {
  return Object.fromEntries(names.map((name) => [name, values[name]])) as Partial<Values>
}

/**
 * Holds the values of a form: `<TextInput {...draft.field('sku')} />`, `<Select {...draft.choice('moneda')}>`. If
 * `stored` changes, fields that the user has not changed follow it. Leaving with unsaved changes needs a confirmation.
 */
export function useDraft<Values extends object, RelatedData = unknown>(
  stored: Values,
  {
    name,
    warnOnLeave = true,
    presets = [],
    relatedData,
    hasProposal,
    ...leaveOptions
  }: DraftOptions<Values, RelatedData> = {},
) {
  // `base` holds the values from which the user started. `isTyping` is true if the last render had unsaved changes.
  const [form, setForm] = useState<Form<Values>>({ stored, base: stored, values: stored, isTyping: false })
  const { base, values } = form
  const typed = pickFields(
    values,
    fieldNamesOf(values).filter((field) => !isDeepEqual(values[field], base[field])),
  )
  const changed = fieldNamesOf(typed).length > 0

  // While the user is typing, the presets keep their values. At the first change, update them once more, because the
  // form may have been rendered yesterday, with yesterday's date.
  const latest = form.isTyping ? { ...stored, ...pickFields(form.stored, presets) } : stored
  const changedInStore = fieldNamesOf(latest).filter((field) => !isDeepEqual(latest[field], form.stored[field]))
  if (changedInStore.length) {
    const [before, mine, now] = [base, values, latest].map((record) => pickFields(record, changedInStore))
    const merged = { ...values, ...threeWayMerge(before, mine, now) }
    // If the user and a colleague have changed the same field, keep its old `base`. The next merge compares with it to
    // find the user's changes.
    const rebasedFields = changedInStore.filter(
      (key) => isDeepEqual(merged[key], latest[key]) || !isDeepEqual(merged[key], values[key]),
    )
    setForm({ ...form, stored: latest, base: { ...base, ...pickFields(latest, rebasedFields) }, values: merged })
  }
  // The company that was chosen when the user started typing. If none was chosen then, the company that the user has
  // chosen since.
  const company = changed ? (form.company ?? getChosenCompany()) : undefined
  if (form.isTyping !== changed || form.company !== company) setForm((now) => ({ ...now, isTyping: changed, company }))

  const [snapshot] = useState<Snapshot<RelatedData>>({})
  useInsertionEffect(() => {
    if (!(changed || hasProposal || leaveOptions.busy) || snapshot.data === undefined) snapshot.data = relatedData
  })

  const leave = useLeaveCheck({ ...leaveOptions, changed: warnOnLeave && changed })

  const change = (changes: Partial<Values>) => setForm((now) => ({ ...now, values: { ...now.values, ...changes } }))

  const secretFields = useRef(new Set<PropertyKey>())
  useFormRecovery<Partial<Values>>(name, {
    unsaved() {
      const isStorable = (field: keyof Values) => !secretFields.current.has(field)
      const storable = fieldNamesOf(typed).filter(isStorable)
      // After a save, the form may keep some values for the next entry, such as the currency. Store them too.
      const takenOver = fieldNamesOf(values).filter(
        (field) => !(field in typed) && isStorable(field) && !isDeepEqual(values[field], form.stored[field]),
      )
      return storable.length
        ? {
            base: { ...pickFields(form.stored, takenOver), ...pickFields(base, storable) },
            typed: pickFields<Values>(values, [...storable, ...takenOver, ...presets]),
            company,
            shown: snapshot.data,
          }
        : undefined
    },
    resume(recovered) {
      const fields = fieldNamesOf(values).filter((name) => name in recovered.typed)
      change(threeWayMerge(recovered.base, recovered.typed, pickFields(values, fields)))
      snapshot.data = recovered.shown as RelatedData | undefined
      setForm((now) => ({ ...now, company: recovered.company }))
    },
  })

  const field = <Name extends keyof Values>(key: Name) => ({
    value: values[key],
    onChange(value: Values[Name], isSecret?: true) {
      if (isSecret) secretFields.current.add(key)
      setForm((now) => ({ ...now, values: { ...now.values, [key]: value } }))
    },
  })

  /** For `Select` and `DateInput`, whose `onChange` passes an event. */
  const choice = <Name extends keyof Values>(key: Name) => ({
    value: values[key],
    onChange: ({ target }: FieldChange) => field(key).onChange(target.value as Values[Name]),
  })

  /**
   * Call this after a save, so that the saved values no longer count as unsaved changes. `changes` sets values for the
   * next entry. Fields that the user has changed during the save keep their new text.
   */
  function restart(changes: Partial<Values>) {
    leave.markSaved()
    setForm((now) => {
      // `values` are still those of the render in which the save started, and `now.values` are the current ones.
      const sent = { ...values, ...changes }
      const changedMeanwhile = fieldNamesOf(now.values).filter((key) => !Object.is(now.values[key], values[key]))
      return {
        ...now,
        base: sent,
        values: { ...sent, ...pickFields(now.values, changedMeanwhile) },
        company: undefined,
      }
    })
  }

  return {
    values,
    base,
    /** Only the fields that the user has changed. */
    typed,
    changed,
    field,
    choice,
    /** Changes several fields at once. */
    change,
    /** Sets values that the user has not typed, so they do not count as unsaved changes. */
    fill: (changes: Partial<Values>) =>
      setForm((now) => ({ ...now, base: { ...now.base, ...changes }, values: { ...now.values, ...changes } })),
    restart,
    reset: () => restart(stored),
    /**
     * Contains `relatedData` as it was when the user started typing, for requests that check whether it has changed.
     */
    snapshot,
    leave,
    /**
     * For requests with `confirmCompany`. If the user has switched to another company since typing, asks whether to
     * save the text in the new company.
     */
    async confirmCompanyChange() {
      const chosen = getCompanyForNewRecords()
      if (!company || !chosen || company.id === chosen.id) return true
      const t = textsIn(screenLanguage(), draftTexts)
      const confirmed = await confirmDialog({
        title: t('draft.moves', { chosen: capitalize(chosen.nombre) }),
        message: addFullStop(t('draft.typed_for', { company: capitalize(company.nombre) })),
        confirm: t('draft.move'),
      })
      if (!confirmed) return false
      // Another tab may have switched the company while the dialog was open.
      assertUnchanged(getCompanyForNewRecords()?.id, chosen.id)
      setForm((now) => ({ ...now, company: chosen }))
      // Replace the data of the previous company.
      snapshot.data = relatedData
      snapshot.ownRow = undefined
      return true
    },
    /**
     * For requests that send the whole record. Applies the user's changes to the newest version of the record, which
     * `read` fetches as form values. For a new record, `read` returns nothing. `bodyOf` converts the result for the
     * request.
     */
    mergeWithNewest: <Body = Values>(read: () => Promise<Values | undefined>, bodyOf?: (newest: Values) => Body) =>
      mergeWithNewest(base, values, read, bodyOf),
  }
}
