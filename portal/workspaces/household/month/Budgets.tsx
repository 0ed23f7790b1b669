/*
 * Shows the month's spending by category and, when `writes` is given, lets the user set a monthly
 * limit. Choosing a category in the select copies its present limit into the draft and opens the
 * inline form. Submitting runs `saveBudget` through `writes.run`, which sends the draft and then
 * closes the form. The draft lives in `Budgets`, outside the form, whose key combines category and
 * currency so that another choice mounts a new form.
 */
import { apiClient } from '#core/api/apiClient.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { LabelSelect } from '#workspaces/shared/forms/LabelSelect.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import { InlineForm, useInlineForm } from '../forms/InlineForm.tsx'
import { CATEGORIES, formatMonthTitle } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'
import { CategoryBudgetRow } from './CategoryBudgetRow.tsx'

const CATEGORY_OPTIONS = { '': '+ Tope mensual…', ...CATEGORIES.expense }

export function Budgets({ data: { categories, mes, moneda }, writes }: ViewProps) {
  const form = useInlineForm()
  // The draft has its own currency, because the user may switch the currency of the page before saving the amount.
  const draft = useDraft(
    { category: '', currency: '', limit: null as TypedAmount },
    { warnOnLeave: form.open, keptAcrossViews: true },
  )
  const { category, currency, limit } = draft.values

  // The prompt entry of the select is ignored. Filling the draft and opening the form happen
  // inside the callback given to `draft.leave.ask`, so a draft in progress is not replaced before
  // that call lets it happen.
  function editLimit(categoryName: string) {
    if (!categoryName) return
    void draft.leave.ask(() => {
      const currentLimit = categories.find((each) => each.category === categoryName)?.limitCents
      // `||` turns both a missing limit and a limit of 0 into null, so the field starts empty in
      // either case, while 150000 is copied as it is.
      draft.fill({ category: categoryName, currency: moneda, limit: currentLimit || null })
      form.setOpen(true)
    })
  }

  // An invalid amount returns before the request and leaves the form open. An empty field is sent
  // as 0, the same as a typed zero. The form closes after the awaited request, so a rejected one
  // does not reach `form.close`.
  async function saveBudget() {
    if (limit === 'invalid') return
    await apiClient.pfUpsertBudget({ category, currency, limitCents: limit ?? 0 })
    form.close()
  }

  return (
    <TitledCard
      title="Gastos por categoría y presupuesto"
      description={`Control mensual en ${moneda}`}
      action={
        writes && (
          <LabelSelect
            id={form.openerId}
            aria-label="Definir presupuesto de categoría"
            labels={CATEGORY_OPTIONS}
            value=""
            searchable={false}
            onChange={({ target }) => editLimit(target.value)}
            className="field h-8 w-40 rounded-compact text-compact print:hidden"
          />
        )
      }
    >
      {writes && form.open && (
        <InlineForm
          key={category + currency}
          form={form}
          writes={writes}
          label="Tope mensual"
          onSubmit={() => writes.run(form.openerId, saveBudget, undefined, 'No pudimos guardar el presupuesto.')}
        >
          <Field label={`${category} (${currency}):`} className="col-span-2">
            <AmountInput {...draft.field('limit')} allowZero currency={currency} placeholder="Tope mensual" />
          </Field>
        </InlineForm>
      )}
      {categories.length ? (
        <ul className="grid grid-cols-1 gap-4 px-4.5 pt-2 pb-5">
          {categories.map((budget) => (
            <CategoryBudgetRow key={budget.category} budget={budget} currency={moneda} />
          ))}
        </ul>
      ) : (
        <EmptyState>Todavía no registraste gastos ni presupuestos en {formatMonthTitle(mes)}.</EmptyState>
      )}
    </TitledCard>
  )
}
