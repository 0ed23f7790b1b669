import { useEffect, useRef } from 'react'
import { createRowFetcher, mergeWithNewest } from '#core/api/concurrentChanges.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { CardActionOutcome } from '../../parts/ActionOutcome.tsx'
import { ButtonRow } from '../../parts/Form.tsx'
import { type PageRunner, useCardRunner } from '../../parts/useCardRunner.ts'
import { fetchIssuers } from './queries.ts'

type Props = PageRunner & {
  issuer: Issuer
  /** Whether ARCA has accepted the access. Undefined until this is known. */
  ready?: boolean
  onEnabled: () => void
}

/** The last step before the first invoice: a button that enables issuing, shown once ARCA has accepted the access. */
export function EnableIssuing({ issuer, ready, onEnabled, ...page }: Props) {
  const action = useCardRunner(page)
  const box = useRef<HTMLDivElement>(null)
  // Scroll this button into view after a successful check. It is below the clicked button, where the docked assistant
  // may cover it.
  const wasReady = useRef(ready)
  useEffect(() => {
    if (wasReady.current === false && ready) box.current?.scrollIntoView({ block: 'nearest' })
    wasReady.current = ready
  }, [ready])

  async function enable() {
    const enabled = { ...issuer, enabled: true }
    await invoicingApi.saveIssuer(await mergeWithNewest(issuer, enabled, createRowFetcher(issuer.id, fetchIssuers)))
    onEnabled()
  }
  return (
    <div ref={box} className="grid gap-3 empty:hidden">
      {ready && issuer.enabled !== true && (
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
      <CardActionOutcome {...action} />
    </div>
  )
}
