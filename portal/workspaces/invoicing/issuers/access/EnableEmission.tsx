import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ButtonRow } from '../../parts/Form.tsx'
import { CardOutcome } from '../../parts/Outcome.tsx'
import { type PageRunner, useCardRunner } from '../../parts/useCardRunner.ts'

type Props = PageRunner & { issuer: Issuer; onEnabled: () => void }

/** The last step before a first invoice, offered where the access has just been found good. */
export function EnableEmission({ issuer, onEnabled, ...page }: Props) {
  const action = useCardRunner(page)
  async function enable() {
    await invoicingApi.saveIssuer({ ...issuer, enabled: true })
    onEnabled()
  }
  return (
    <>
      {issuer.enabled !== true && (
        <ButtonRow>
          <Button
            variant="dark"
            disabled={action.busy}
            onClick={() => action.run(enable, { notice: 'Listo: ya podés emitir comprobantes de esta empresa.' })}
          >
            Habilitar emisión
          </Button>
        </ButtonRow>
      )}
      <CardOutcome {...action} />
    </>
  )
}
