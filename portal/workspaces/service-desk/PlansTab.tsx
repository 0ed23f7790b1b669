/*
 * Shows the plan catalogue as a grid of cards, below the form for a new plan if the user may edit
 * data. The cards are read from plansQuery, which the page and the subscription form use too, so
 * all of them share one cached list.
 */
import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { pluralize } from '../shared/pluralize.ts'
import { MonthlyPrice } from './MonthlyPrice.tsx'
import { PlanForm } from './PlanForm.tsx'
import { plansQuery } from './queries.ts'
import type { ServicePlan } from './records.ts'

/**
 * Repeated components are shown once, because the name is also the React key and has to be unique.
 * The Set accepts undefined as well, so a plan without components gives an empty list, which the
 * empty:hidden class removes.
 */
function PlanCard({ plan }: { plan: ServicePlan }) {
  // A promotion is mentioned only if it has both a length and a discount. The discount is in basis
  // points and is shown as a whole percentage: 2500 reads as 25 and 1250 as 13.
  const { descuentoPromoBp, mesesPromo } = plan
  return (
    <TitledCard
      className="wrap-anywhere"
      title={
        <span className="flex flex-wrap items-center justify-between gap-2">
          {plan.nombre} <Pill tone="accent">{plan.codigo}</Pill>
        </span>
      }
    >
      <div className="grid gap-2 px-4.5 pb-4.5">
        <p className="text-heading">
          <MonthlyPrice cents={plan.precioMensualCentavos} currency={plan.moneda} />
        </p>
        {mesesPromo > 0 && descuentoPromoBp > 0 && (
          <p className="text-note text-ok">
            Promo {Math.round(descuentoPromoBp / 100)} % OFF por {pluralize(mesesPromo, 'mes', 'meses')}
          </p>
        )}
        <ul className="flex flex-wrap gap-1.5 empty:hidden">
          {[...new Set(plan.componentes)].map((name) => (
            <li key={name} className="rounded-compact bg-soft px-2 py-0.5 text-caption text-muted">
              {name}
            </li>
          ))}
        </ul>
      </div>
    </TitledCard>
  )
}

export function PlansTab({ writes }: { writes: Writes }) {
  const can = useCan()
  // The query hook is called inside the JSX but outside the permission check, so the hooks keep
  // the same order in every render.
  return (
    <>
      {can('editar_datos') && <PlanForm writes={writes} />}
      <ScreenState query={useQuery(plansQuery)} className={STANDALONE_CARD}>
        {(plans) => (
          <div className="grid @2xl:grid-cols-2 @5xl:grid-cols-3 gap-4">
            {plans.map((plan) => (
              <PlanCard key={plan.id} plan={plan} />
            ))}
          </div>
        )}
      </ScreenState>
    </>
  )
}
