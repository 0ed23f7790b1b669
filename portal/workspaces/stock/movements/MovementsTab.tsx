import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { FormPanel } from '../../shared/forms/FormPanel.tsx'
import { allProductsQuery } from '../../shared/inventory/queries.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { FormSwitch } from '../../shared/page/useOpenTabAndForm.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { movementsQuery } from '../queries.ts'
import { MovementDetailDrawer } from './MovementDetailDrawer.tsx'
import { MovementForm } from './MovementForm.tsx'
import { MovementsTable } from './MovementsTable.tsx'
import { TransferForm } from './TransferForm.tsx'

type Props = { writes: Writes; form: FormSwitch; onOpenProduct: (id: string) => void }

export function MovementsTab({ writes, form, onOpenProduct }: Props) {
  const history = useQuery(movementsQuery)
  const catalogue = useQuery(allProductsQuery).data
  const [openId, setOpenId] = useState<string>()
  const movement = history.data?.find(({ id }) => id === openId)

  return (
    <>
      <FormPanel form={form}>
        <MovementForm writes={writes} onSaved={form.close} />
        <TransferForm writes={writes} onSaved={form.close} />
      </FormPanel>
      <TitledCard title="Historial de movimientos">
        <ScreenState keepsData query={history} empty="Todavía no hay movimientos registrados.">
          {(movements) => <MovementsTable movements={movements} onOpen={setOpenId} />}
        </ScreenState>
      </TitledCard>
      {movement && (
        <MovementDetailDrawer
          movement={movement}
          product={catalogue?.find(({ id }) => id === movement.productId)}
          onClose={() => setOpenId(undefined)}
          onOpenProduct={onOpenProduct}
        />
      )}
    </>
  )
}
