import type { BankMatchList } from '#core/api/invoicing/listRecords.ts'
import { registerPayment } from '../../../company/trade/verbs/payments.ts'
import { type Demo, refuse } from '../../../demo.ts'
import { bankMatchesOf, isPending, matchView, visibleProposals } from '../bankMatches.ts'
import { officeOf } from '../office.ts'

export default function bankMatches(demo: Demo) {
  demo.api.get('/invoicing/collections/bank-matches', (c) => {
    const proposals = visibleProposals(officeOf(demo, c))
    return c.json<BankMatchList>({
      autoApplyExact: bankMatchesOf(c.var.session.organisation, demo).autoApplyExact,
      pending: proposals.filter(isPending).map(matchView),
      recentApplied: proposals.filter(({ payment }) => payment && !payment.voided).map(matchView),
    })
  })

  demo.api.post('/invoicing/collections/bank-matches/:id/confirm', (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const proposal =
      visibleProposals(office).find(({ id }) => id === c.req.param('id')) ??
      refuse(404, 'No encontramos esa coincidencia.')
    if (!isPending(proposal)) refuse(409, 'Esa coincidencia ya no está pendiente.')
    const { invoice, movement, cents } = proposal
    proposal.payment = registerPayment(office.company, invoice, {
      cents,
      movement,
      reference: movement.reference ?? '',
    })
    return c.json(matchView(proposal))
  })
}
