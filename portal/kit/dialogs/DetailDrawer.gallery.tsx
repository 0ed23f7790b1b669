import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { LONG_NAME } from '../samples.fixture.ts'
import { confirmDialog } from './confirmDialog.ts'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from './DetailDrawer.tsx'

function Invoice({ title, customer, wide }: { title: string; customer: string; wide?: boolean }) {
  const [open, setOpen] = useState(false)
  const cancel = () =>
    confirmDialog({ title: 'Anular la factura', message: 'Se emite una nota de crédito.', danger: true })
  return (
    <>
      <Button aria-haspopup="dialog" onClick={() => setOpen(true)}>
        Ver factura
      </Button>
      <DetailDrawer
        open={open}
        onOpenChange={setOpen}
        wide={wide}
        title={title}
        badge={<Pill tone="ok">Emitido · ARCA</Pill>}
        subtitle={`${customer} · 17/06/2026`}
        amount="$ 2.136.900,00"
        footer={
          <Button variant="danger" onClick={cancel}>
            Anular
          </Button>
        }
      >
        <DetailSection title="Información de ARCA">
          <DetailFieldGrid>
            <DetailField label="Cliente" value={customer} />
            <DetailField label="CUIT" value="30-71184206-5" copyValue="30711842065" mono />
            <DetailField label="Moneda" value="ARS" />
            <DetailField label="Orden de compra" />
            <DetailField label="CAE" value="76248830551962" copyValue="76248830551962" mono full />
          </DetailFieldGrid>
        </DetailSection>
        <DetailSection title="Cobros" action={<Pill tone="warn">Pendiente</Pill>}>
          <DetailFieldGrid cols={1}>
            <DetailField label="Recibos" value={0} />
          </DetailFieldGrid>
        </DetailSection>
      </DetailDrawer>
    </>
  )
}

export const Standard = () => <Invoice title="Factura A · 00007-00000861" customer="Corralón Belgrano" />
export const WideWithLongNames = () => <Invoice title={LONG_NAME} customer={LONG_NAME} wide />
