import { asRecord } from '#base/values.ts'
import { assertRowUnchanged } from '#core/api/concurrentChanges.ts'
import { anyResponse, listIn, type ResponseCheck, recordIn, responseWith } from '#core/api/responseChecks.ts'
import type { ConfirmCompany } from '#core/api/write.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { appliedIfFound, createOperationalApi, path } from '../shared/operationalApi.ts'
import type {
  ClientPortalView,
  CreatedLink,
  DunningReminder,
  DunningRule,
  NewDunningRule,
  NewPortalLink,
  NewSubmission,
  PortalLink,
  PortalSubmission,
  ReviewAction,
} from './records.ts'

const { get, post, del } = createOperationalApi(path`/portal`)
/** The requests of the public page. The token in the URL is their only credential. */
const publicApi = createOperationalApi(path`/public/portal`)

const checkPortalView = responseWith<ClientPortalView>({ comprobantes: 'rows', enviosRecientes: 'rows' })
const portalViewResponse: ResponseCheck<ClientPortalView> = (response) => checkPortalView(asRecord(response).portal)

/** Accepts only a safe path of the portal, because the program appends this path to its own origin. */
const createdLinkResponse: ResponseCheck<CreatedLink> = (response) =>
  safePortalPath(asRecord(response).rutaPublica) ? responseWith<CreatedLink>({ enlace: 'record' })(response) : undefined

const STATE_AFTER_REVIEW = { aprobar: 'aprobado', rechazar: 'rechazado' } as const

export const clientPortalApi = {
  publico: (token: string, signal?: AbortSignal) => publicApi.get(path`/${token}`, portalViewResponse, { signal }),
  enviarPublico: (token: string, submission: NewSubmission) =>
    publicApi.post(path`/${token}/submit`, submission, anyResponse),

  enlaces: (signal?: AbortSignal) => get(path`/enlaces`, listIn<PortalLink>('enlaces'), { signal }),
  /**
   * Creates a link. If the link contains payment data and the user has switched the company since typing it, asks for
   * confirmation first, so that customers do not pay the wrong company.
   */
  crearEnlace: (link: NewPortalLink, confirmCompany: ConfirmCompany) =>
    post(path`/enlaces`, link, createdLinkResponse, {
      confirmCompany: Boolean(link.cbuCobro || link.aliasCobro || link.linkPagoUrl) && confirmCompany,
    }),
  revocarEnlace: (id: string) =>
    post(
      path`/enlaces/${id}/revocar`,
      undefined,
      anyResponse,
      appliedIfFound(clientPortalApi.enlaces, (link) => link.id === id && !link.activo),
    ),

  envios: (signal?: AbortSignal) => get(path`/envios`, listIn<PortalSubmission>('envios'), { signal }),
  async revisarEnvio(shown: PortalSubmission, accion: ReviewAction) {
    // Throw if a colleague has already reviewed the submission. A second approval might record the payment twice.
    await assertRowUnchanged(shown, clientPortalApi.envios, ['estado'])
    return post(
      path`/envios/${shown.id}/revisar`,
      { accion },
      recordIn<PortalSubmission>('envio'),
      appliedIfFound(
        clientPortalApi.envios,
        (submission) => submission.id === shown.id && submission.estado === STATE_AFTER_REVIEW[accion],
      ),
    )
  },

  reglasDunning: (signal?: AbortSignal) => get(path`/dunning`, listIn<DunningRule>('reglas'), { signal }),
  guardarReglaDunning: (rule: NewDunningRule) => post(path`/dunning`, rule, anyResponse),
  eliminarReglaDunning: (id: string) =>
    del(path`/dunning/${id}`, undefined, anyResponse, {
      wasApplied: async () => (await clientPortalApi.reglasDunning()).every((rule) => rule.id !== id),
    }),
  evaluarDunning: (signal?: AbortSignal) =>
    get(path`/dunning/evaluar`, listIn<DunningReminder>('pendientes'), { signal }),
}
