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
import { checkBoard } from './checkFrameLists.ts'
import type { Download, Fields, Id } from './commonRecords.ts'
import type { Query } from './path.ts'
import type { WidgetDetail, WidgetPayload } from './widgetRecords.ts'

export const boardCalls = {
  board: async () => checkBoard(await get(path`/board`)),

  widgetData: (id: string, filters: Query, signal?: AbortSignal) =>
    get<WidgetPayload>(withQuery(path`/widgets/${id}/data`, filters, 'truthy'), signal),
  widgetDetail(id: string, ref: string | null, filters: Query) {
    const filtered = withQuery(path`/widgets/${id}/detalle?`, filters, 'truthy')
    // The empty text names a point too, so it travels.
    return get<WidgetDetail>(withQuery(filtered, { ref: ref ?? undefined }, 'defined'))
  },
  updateWidget: (id: string, change: Partial<WidgetRecord>) =>
    patch(
      path`/widgets/${id}`,
      change,
      sets({ id, ...change }, async () => (await boardCalls.board()).flatMap(({ widgets }) => widgets)),
    ),
  deleteWidget: (id: string) => del(path`/widgets/${id}`),
  sendWidget: (id: string, delivery: { destino: Id; filtros: Query; confirmar: boolean }) =>
    post<WidgetSendResult>(path`/widgets/${id}/enviar`, delivery, { reads: !delivery.confirmar }),

  createOutput: (output: NewOutput) => post<{ envio_real_habilitado: boolean }>(path`/outputs`, output),
  createAlert: (alert: NewAlert) => post<CreatedAlert>(path`/alerts`, alert),
  scheduleReport: (report: NewReport) => post(path`/reports`, report),
  markRecord: (mark: RecordMark) => put(path`/records/marca`, mark),
  records: (platform: string, entity: string) => get(path`/records?platform=${platform}&entity=${entity}`),

  sectionFacets: (id: string) => get<SectionFacets>(path`/sections/${id}/filtros`),
  sectionImports: (id: string) => get<{ imports: SectionImport[] }>(path`/sections/${id}/imports`),
  exportSection: (id: string, formato: string, filtros: Query = {}) =>
    ask<Download>(path`/sections/${id}/export`, { formato, filtros }),
  sectionShares: (id: string) => get<{ enlaces: SectionShare[] }>(path`/sections/${id}/compartir`),
  shareSection: (id: string, filtros: Query = {}) =>
    post<{ enlace: string }>(path`/sections/${id}/compartir`, { filtros }),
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

  templates: (q?: string, origen?: string) => get<TemplateRecord[]>(withQuery(path`/templates?`, { q, origen })),
  templatePreview: (id: Id) => get<TemplatePreviewRecord>(path`/templates/${id}/vista-previa`),
  /** `seen` finds the new section, should the answer get lost. */
  installTemplate: (id: Id, options: Fields = {}, seen?: () => Promise<{ seccion: SectionRecord } | undefined>) =>
    post<{ seccion: SectionRecord }>(path`/templates/${id}/install`, options, { seen }),
  saveTemplate: (template: { seccion: string; descripcion: string }) =>
    post<{ se_quito?: string[] }>(path`/templates`, template),
  publishTemplate: (id: Id) => post(path`/templates/${id}/publish`),
  deleteTemplate: (id: Id) => del(path`/templates/${id}`),
}
