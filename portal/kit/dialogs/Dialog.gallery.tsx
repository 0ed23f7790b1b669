import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '../actions/ActionLine.tsx'
import { WithinARange as DateField } from '../fields/DateInput.gallery.tsx'
import { ManyAndLong as CustomerField } from '../fields/Select.gallery.tsx'
import { LONG_NAME } from '../samples.fixture.ts'
import { alertDialog, confirmDialog, promptDialog } from './confirmDialog.ts'
import { Dialog } from './Dialog.tsx'

const renderOpenButton = (label: string, open: () => void) => (
  <Button aria-haspopup="dialog" onClick={open}>
    {label}
  </Button>
)

export function ShortForm() {
  const [open, setOpen] = useState(false)
  const [error, setError] = useState('')
  return (
    <>
      {renderOpenButton('Registrar un cobro', () => setOpen(true))}
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title="Registrar un cobro"
        subtitle="Se descuenta del saldo del cliente."
        bodyClassName="grid gap-3"
        outcome={<ActionLine error={error} />}
        footer={
          <>
            <Button variant="ghost" onClick={() => setOpen(false)}>
              Cancelar
            </Button>
            <Button variant="dark" onClick={() => setError('El servidor no pudo guardar el cobro.')}>
              Guardar
            </Button>
          </>
        }
      >
        <CustomerField />
        <DateField />
      </Dialog>
    </>
  )
}

export const Confirm = () =>
  renderOpenButton('Borrar', () =>
    confirmDialog({
      title: 'Borrar el contrato',
      message: `¿Borrar el contrato de ${LONG_NAME}?`,
      confirm: 'Borrar',
      danger: true,
    }),
  )
export const Prompt = () =>
  renderOpenButton('Renombrar', () => promptDialog({ message: 'Nombre de la conciliación', initial: 'Junio' }))
export const Alert = () =>
  renderOpenButton('Avisar', () => alertDialog('El período ya está certificado.', 'Junio de 2026'))
