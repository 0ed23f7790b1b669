import { asRecord } from '#base/values.ts'
import { portalPath } from '#core/addresses.ts'
import { type AnswerCheck, anyReply, listIn, recordIn, replyWith } from '#core/api/answers.ts'
import { mustStillRead } from '#core/api/newest.ts'
import type { MayGo } from '#core/api/write.ts'
import { createOperationalApi, path, seenIn } from '../shared/operationalApi.ts'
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
/** Here the token is the only credential. */
const visitor = createOperationalApi(path`/public/portal`)

const wholeView = replyWith<ClientPortalView>({ comprobantes: 'rows', enviosRecientes: 'rows' })
const viewIn: AnswerCheck<ClientPortalView> = (reply) => wholeView(asRecord(reply).portal)

/** The path is put behind our own origin, so it must be one of ours. */
const createdLink: AnswerCheck<CreatedLink> = (reply) =>
  portalPath(asRecord(reply).rutaPublica) ? replyWith<CreatedLink>({ enlace: 'record' })(reply) : undefined

const AFTER = { aprobar: 'aprobado', rechazar: 'rechazado' } as const

export const clientPortalApi = {
  publico: (token: string, signal?: AbortSignal) => visitor.get(path`/${token}`, viewIn, { signal }),
  enviarPublico: (token: string, submission: NewSubmission) =>
    visitor.post(path`/${token}/submit`, submission, anyReply, {
      fallback: (status) => `No pudimos enviar el aviso (Error ${status}).`,
    }),

  enlaces: (signal?: AbortSignal) => get(path`/enlaces`, listIn<PortalLink>('enlaces'), { signal }),
  /** An account to pay into is one company's, and so must be the debt beside it. */
  crearEnlace: (link: NewPortalLink, mayGo: MayGo) =>
    post(path`/enlaces`, link, createdLink, {
      ofChosenCompany: Boolean(link.cbuCobro || link.aliasCobro || link.linkPagoUrl) && mayGo,
    }),
  revocarEnlace: (id: string) =>
    post(
      path`/enlaces/${id}/revocar`,
      undefined,
      anyReply,
      seenIn(clientPortalApi.enlaces, (link) => link.id === id && !link.activo),
    ),

  envios: (signal?: AbortSignal) => get(path`/envios`, listIn<PortalSubmission>('envios'), { signal }),
  async revisarEnvio(shown: PortalSubmission, accion: ReviewAction) {
    // An approval may book the payment, and a colleague may have given it.
    await mustStillRead(shown, clientPortalApi.envios, ['estado'])
    return post(
      path`/envios/${shown.id}/revisar`,
      { accion },
      recordIn<PortalSubmission>('envio'),
      seenIn(clientPortalApi.envios, (sent) => sent.id === shown.id && sent.estado === AFTER[accion]),
    )
  },

  reglasDunning: (signal?: AbortSignal) => get(path`/dunning`, listIn<DunningRule>('reglas'), { signal }),
  guardarReglaDunning: (rule: NewDunningRule) => post(path`/dunning`, rule, anyReply),
  eliminarReglaDunning: (id: string) =>
    del(path`/dunning/${id}`, undefined, anyReply, {
      seen: async () => (await clientPortalApi.reglasDunning()).every((rule) => rule.id !== id),
    }),
  evaluarDunning: (signal?: AbortSignal) =>
    get(path`/dunning/evaluar`, listIn<DunningReminder>('pendientes'), { signal }),
}
