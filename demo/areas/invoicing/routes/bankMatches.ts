import type { BankMatchScan } from '#core/api/invoicing/collectionRecords.ts'
import type { BankMatchList } from '#core/api/invoicing/listRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import {
  applyPaymentProposal,
  assessMatch,
  bankMatchesOf,
  createMatchView,
  findMatchingCredits,
  isPendingProposal,
  visibleProposals,
} from '../bankMatches.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'

const MATCHES = '/invoicing/collections/bank-matches'

function findPendingProposal(context: InvoicingContext, id: string) {
  const proposal = findById(visibleProposals(context), id, 'esa coincidencia')
  return isPendingProposal(proposal) ? proposal : rejectRequest(409, 'Esa coincidencia ya no está pendiente.')
}

const parseFlag = async (c: DemoContext, flag: string) => (await parseBody(c))[flag] === true

export default function addBankMatchRoutes(demo: Demo) {
  const matchesOf = ({ session }: InvoicingContext) => bankMatchesOf(session.organization, demo)

  demo.api.get(MATCHES, (c) => {
    const context = invoicingContext(demo, c)
    const proposals = visibleProposals(context)
    return c.json<BankMatchList>({
      autoApplyExact: matchesOf(context).autoApplyExact,
      pending: proposals.filter(isPendingProposal).map(createMatchView(context.trade)),
      recentApplied: proposals.filter(({ payment }) => payment && !payment.voided).map(createMatchView(context.trade)),
    })
  })

  demo.api.put(`${MATCHES}/settings`, async (c) => {
    const matches = matchesOf(invoicingContext(demo, c, 'editar_datos'))
    matches.autoApplyExact = await parseFlag(c, 'autoApplyExact')
    return c.json({ autoApplyExact: matches.autoApplyExact })
  })

  // Every user who sees the matches may scan. A scan registers payments only if a user with edit permission has allowed
  // it (`autoApplyExact`).
  demo.api.post(`${MATCHES}/scan`, (c) => {
    const context = invoicingContext(demo, c)
    const { company, scope } = context
    const { proposals, autoApplyExact } = matchesOf(context)
    const credits = company.money.movements.filter(
      (movement) => !movement.source && (movement.cents ?? 0) > 0 && scope.matches(movement),
    )
    const known = new Set(proposals.map(({ id }) => id))
    proposals.push(
      ...findMatchingCredits(company).filter(({ id, movement }) => !known.has(id) && scope.matches(movement)),
    )

    let autoApplied = 0
    for (const proposal of autoApplyExact ? visibleProposals(context) : []) {
      // A payment that a user has voided is not applied again automatically.
      if (
        proposal.payment ||
        !isPendingProposal(proposal) ||
        assessMatch(company.trade, proposal).confidence !== 'exact'
      )
        continue
      applyPaymentProposal(company, proposal)
      autoApplied += 1
    }
    const pending = visibleProposals(context).filter(isPendingProposal).length
    return c.json<BankMatchScan>({ scan: { scannedMovements: credits.length, autoApplied, pending } })
  })

  demo.api.post(`${MATCHES}/:id/confirm`, async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const includeWithholding = await parseFlag(c, 'includeWithholding')
    const proposal = findPendingProposal(context, c.req.param('id'))
    applyPaymentProposal(context.company, proposal, includeWithholding)
    return c.json(createMatchView(context.trade)(proposal))
  })

  demo.api.post(`${MATCHES}/:id/dismiss`, (c) => {
    findPendingProposal(invoicingContext(demo, c, 'editar_datos'), c.req.param('id')).dismissed = true
    return c.json({ ok: true })
  })
}
