import { apiClient } from '#core/api/apiClient.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { useDraft } from '#workspaces/shared/forms/useDraft.ts'
import { WordSelect } from '#workspaces/shared/forms/WordSelect.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import { InlineForm, useInlineForm } from '../forms/InlineForm.tsx'
import { CATEGORIES, monthTitle } from '../householdWords.ts'
import type { ViewProps } from '../useHousehold.ts'
import { CategoryBudgetRow } from './CategoryBudgetRow.tsx'

const PICKER = { '': '+ Tope mensual…', ...CATEGORIES.expense }

export function Budgets({ data: { categories, mes, moneda }, writes }: ViewProps) {
  const form = useInlineForm()
  const draft = useDraft({ category: '', limit: null as TypedAmount })
  const { category, limit } = draft.values

  function edit(chosen: string) {
    if (!chosen) return
    draft.change({ category: chosen, limit: categories.find((each) => each.category === chosen)?.limitCents || null })
    form.setOpen(true)
  }

  async function saveBudget() {
    if (limit === 'invalid') return
    await apiClient.pfUpsertBudget({ category, currency: moneda, limitCents: limit ?? 0 })
    form.close()
  }

  return (
    <TitledCard
      title="Gastos por categoría y presupuesto"
      description={`Control mensual en ${moneda}`}
      action={
        writes && (
          <WordSelect
            id={form.openerId}
            aria-label="Definir presupuesto de categoría"
            words={PICKER}
            value=""
            searchable={false}
            onChange={({ target }) => edit(target.value)}
            className="field h-8 w-40 rounded-compact text-compact print:hidden"
          />
        )
      }
    >
      {writes && form.open && (
        <InlineForm
          key={category}
          {...{ form, writes }}
          label="Tope mensual"
          onSubmit={() => writes.run('save', saveBudget, undefined, 'No pudimos guardar el presupuesto.')}
        >
          <Field label={`${category} (${moneda}):`} className="col-span-2">
            <AmountInput {...draft.field('limit')} allowZero currency={moneda} placeholder="Tope mensual" />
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
        <EmptyState>Todavía no registraste gastos ni presupuestos en {monthTitle(mes)}.</EmptyState>
      )}
    </TitledCard>
  )
}
