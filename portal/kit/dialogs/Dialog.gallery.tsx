import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { WithinARange as DateField } from '../fields/DateInput.gallery.tsx'
import { ManyAndLong as CustomerField } from '../fields/Select.gallery.tsx'
import { LONG_NAME } from '../samples.fixture.ts'
import { alertDialog, confirmDialog, promptDialog } from './confirmDialog.ts'
import { Dialog, DialogClose } from './Dialog.tsx'

const opener = (label: string, open: () => void) => (
  <Button aria-haspopup="dialog" onClick={open}>
    {label}
  </Button>
)

export function ShortForm() {
  const [open, setOpen] = useState(false)
  return (
    <>
      {opener('Registrar un cobro', () => setOpen(true))}
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title="Registrar un cobro"
        subtitle="Se descuenta del saldo del cliente."
        bodyClassName="grid gap-3"
        footer={<DialogClose className={dialogClasses.primary}>Guardar</DialogClose>}
      >
        <CustomerField />
        <DateField />
      </Dialog>
    </>
  )
}

export const Confirm = () =>
  opener('Borrar', () =>
    confirmDialog({
      title: 'Borrar el contrato',
      message: `¿Borrar el contrato de ${LONG_NAME}?`,
      confirm: 'Borrar',
      danger: true,
    }),
  )
export const Prompt = () =>
  opener('Renombrar', () => promptDialog({ message: 'Nombre de la conciliación', initial: 'Junio' }))
export const Alert = () => opener('Avisar', () => alertDialog('El período ya está certificado.', 'Junio de 2026'))
