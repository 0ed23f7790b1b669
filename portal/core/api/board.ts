import { anyRecord, anyReply, replyWith, rows } from './answers.ts'
import type {
  CreatedAlert,
  NewAlert,
  NewOutput,
  NewReport,
  RecordMark,
  SectionFacets,
  SectionImport,
  SectionRecord,
  SectionShare,
  TemplatePreviewRecord,
  TemplateRecord,
  WidgetRecord,
  WidgetSendResult,
} from './boardRecords.ts'
import { ask, del, get, patch, path, post, put, sets, withQuery } from './call.ts'
import type { Download, Fields, Id } from './commonRecords.ts'
import { sections } from './frameLists.ts'
import type { Query } from './path.ts'
import type { WidgetDetail, WidgetPayload } from './widgetRecords.ts'

export const boardCalls = {
  board: () => get(path`/board`, sections),

  widgetData: (id: string, filters: Query, signal?: AbortSignal) =>
    get(withQuery(path`/widgets/${id}/data`, filters, 'truthy'), replyWith<WidgetPayload>({}), signal),
  widgetDetail(id: string, ref: string | null, filters: Query) {
    const filtered = withQuery(path`/widgets/${id}/detalle?`, filters, 'truthy')
    // The empty text names a point too, so it travels.
    return get(withQuery(filtered, { ref: ref ?? undefined }, 'defined'), replyWith<WidgetDetail>({}))
  },
  updateWidget: (id: string, change: Partial<WidgetRecord>) =>
    patch(
      path`/widgets/${id}`,
      change,
      sets({ id, ...change }, async () => (await boardCalls.board()).flatMap(({ widgets }) => widgets)),
    ),
  deleteWidget: (id: string) => del(path`/widgets/${id}`),
  sendWidget: (id: string, delivery: { destino: Id; filtros: Query; confirmar: boolean }) =>
    post(path`/widgets/${id}/enviar`, delivery, {
      reads: !delivery.confirmar,
      answer: replyWith<WidgetSendResult>({}),
    }),

  createOutput: (output: NewOutput) =>
    post(path`/outputs`, output, { answer: replyWith<{ envio_real_habilitado: boolean }>({}) }),
  createAlert: (alert: NewAlert) => post(path`/alerts`, alert, { answer: anyRecord<CreatedAlert> }),
  scheduleReport: (report: NewReport) => post(path`/reports`, report),
  markRecord: (mark: RecordMark) => put(path`/records/marca`, mark),
  records: (platform: string, entity: string) => get(path`/records?platform=${platform}&entity=${entity}`, anyReply),

  sectionFacets: (id: string) =>
    get(
      path`/sections/${id}/filtros`,
      replyWith<SectionFacets>({ plataformas: 'maybeRows', comercios: 'maybeRows', campos: 'maybeRows' }),
    ),
  sectionImports: (id: string) =>
    get(path`/sections/${id}/imports`, replyWith<{ imports: SectionImport[] }>({ imports: 'rows' })),
  exportSection: (id: string, formato: string, filtros: Query = {}) =>
    ask(path`/sections/${id}/export`, { formato, filtros }, replyWith<Download>({ descarga: 'text' })),
  sectionShares: (id: string) =>
    get(path`/sections/${id}/compartir`, replyWith<{ enlaces: SectionShare[] }>({ enlaces: 'rows' })),
  shareSection: (id: string, filtros: Query = {}) =>
    post(path`/sections/${id}/compartir`, { filtros }, { answer: replyWith<{ enlace: string }>({ enlace: 'text' }) }),
  revokeSectionShare: (id: string, share: Id) => del(path`/sections/${id}/compartir/${share}`),
  updateSection: (id: string, change: Partial<SectionRecord>) => patch(path`/sections/${id}`, change),
  deleteSection: (id: string) =>
    del(path`/sections/${id}`, undefined, {
      seen: async () => !(await boardCalls.board()).some((section) => section.id === id),
    }),
  fijarCanvas: (id: string) =>
    post(
      path`/sections/${id}/fijar`,
      {},
      { seen: async () => (await boardCalls.board()).some((section) => section.id === id && !section.canvas) },
    ),

  templates: (q?: string, origen?: string) => get(withQuery(path`/templates?`, { q, origen }), rows<TemplateRecord>),
  templatePreview: (id: Id) =>
    get(path`/templates/${id}/vista-previa`, replyWith<TemplatePreviewRecord>({ widgets: 'rows' })),
  /** `seen` finds the new section, should the answer get lost. */
  installTemplate: (id: Id, options: Fields = {}, seen?: () => Promise<{ seccion: SectionRecord } | undefined>) =>
    post(path`/templates/${id}/install`, options, {
      seen,
      answer: replyWith<{ seccion: SectionRecord }>({ seccion: 'made' }),
    }),
  saveTemplate: (template: { seccion: string; descripcion: string }) =>
    post(path`/templates`, template, { answer: anyRecord<{ se_quito?: string[] }> }),
  publishTemplate: (id: Id) => post(path`/templates/${id}/publish`),
  deleteTemplate: (id: Id) => del(path`/templates/${id}`),
}
