/*
 * Builds the requests for the board: its sections and widgets, their exports, alerts and public
 * links, and the templates that sections come from. Reads mostly pair a path with a check of the
 * response's shape. Some changes also carry a check that loads the board again through
 * `boardCalls.board()`, to find out whether the change took effect although its response was lost.
 * Those checks run only after the object exists, so they can refer to `boardCalls` itself.
 */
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
import { appliedIfSaved, del, get, patch, path, post, postReadOnly, put, withQuery } from './call.ts'
import type { Download, Fields, Id } from './commonRecords.ts'
import { sectionsResponse } from './lenientChecks.ts'
import type { Query } from './path.ts'
import { anyRecord, anyResponse, responseWith, rows } from './responseChecks.ts'
import type { WidgetDetail, WidgetPayload } from './widgetRecords.ts'

export const boardCalls = {
  board: () => get(path`/board`, sectionsResponse),

  // Empty filters are left out, because an empty string means no filter: `{ periodo: '7d', buscar:
  // '' }` sends only `periodo`.
  widgetData: (id: string, filters: Query, signal?: AbortSignal) =>
    get(withQuery(path`/widgets/${id}/data`, filters, 'truthy'), responseWith<WidgetPayload>({}), signal),
  // The query is built in two passes because the rules differ: empty filters are dropped, but only
  // a null `ref` is. Null becomes undefined first, as the second pass drops just undefined values.
  widgetDetail(id: string, ref: string | null, filters: Query) {
    const filtered = withQuery(path`/widgets/${id}/detalle?`, filters, 'truthy')
    // Send `ref` even if it is empty: an empty `ref` also identifies a point of the chart.
    return get(withQuery(filtered, { ref: ref ?? undefined }, 'defined'), responseWith<WidgetDetail>({}))
  },
  // The check looks for the widget with this id and the changed values among the widgets of all
  // sections, since the caller does not pass the section.
  updateWidget: (id: string, change: Partial<WidgetRecord>) =>
    patch(
      path`/widgets/${id}`,
      change,
      appliedIfSaved({ id, ...change }, async () => (await boardCalls.board()).flatMap(({ widgets }) => widgets)),
    ),
  deleteWidget: (id: string) => del(path`/widgets/${id}`),
  // Without `confirmar` the request is a dry run, so it is marked as read-only. Even a confirmed
  // one can return `simulado: true`, if real sending is not enabled for the destination.
  sendWidget: (id: string, delivery: { destino: Id; filtros: Query; confirmar: boolean }) =>
    post(path`/widgets/${id}/enviar`, delivery, {
      readOnly: !delivery.confirmar,
      response: responseWith<WidgetSendResult>({}),
    }),

  createOutput: (output: NewOutput) =>
    post(path`/outputs`, output, { response: responseWith<{ envio_real_habilitado: boolean }>({}) }),
  createAlert: (alert: NewAlert) => post(path`/alerts`, alert, { response: anyRecord<CreatedAlert> }),
  scheduleReport: (report: NewReport) => post(path`/reports`, report),
  markRecord: (mark: RecordMark) => put(path`/records/marca`, mark),
  records: (platform: string, entity: string) => get(path`/records?platform=${platform}&entity=${entity}`, anyResponse),

  // Each list may be missing from the response, so callers need a default.
  sectionFacets: (id: string) =>
    get(
      path`/sections/${id}/filtros`,
      responseWith<SectionFacets>({ plataformas: 'optionalRows', comercios: 'optionalRows', campos: 'optionalRows' }),
    ),
  sectionImports: (id: string) =>
    get(path`/sections/${id}/imports`, responseWith<{ imports: SectionImport[] }>({ imports: 'rows' })),
  exportSection: (id: string, formato: string, filtros: Query = {}) =>
    postReadOnly(path`/sections/${id}/export`, { formato, filtros }, responseWith<Download>({ descarga: 'text' })),
  sectionShares: (id: string) =>
    get(path`/sections/${id}/compartir`, responseWith<{ enlaces: SectionShare[] }>({ enlaces: 'rows' })),
  shareSection: (id: string, filtros: Query = {}) =>
    post(
      path`/sections/${id}/compartir`,
      { filtros },
      { response: responseWith<{ enlace: string }>({ enlace: 'text' }) },
    ),
  // `share` is the `id` of an entry from `sectionShares`, not the link that `shareSection`
  // returns.
  revokeSectionShare: (id: string, share: Id) => del(path`/sections/${id}/compartir/${share}`),
  updateSection: (id: string, change: Partial<SectionRecord>) => patch(path`/sections/${id}`, change),
  deleteSection: (id: string) =>
    del(path`/sections/${id}`, undefined, {
      // The deletion counts as done once no section on the board has this id.
      wasApplied: async () => !(await boardCalls.board()).some((section) => section.id === id),
    }),
  // Pins a section that the assistant created. A missing `canvas` counts as pinned, just like
  // false, but the section must still be on the board.
  fijarCanvas: (id: string) =>
    post(
      path`/sections/${id}/fijar`,
      {},
      { wasApplied: async () => (await boardCalls.board()).some((section) => section.id === id && !section.canvas) },
    ),

  templates: (q?: string, origen?: string) => get(withQuery(path`/templates?`, { q, origen }), rows<TemplateRecord>),
  templatePreview: (id: Id) =>
    get(path`/templates/${id}/vista-previa`, responseWith<TemplatePreviewRecord>({ widgets: 'rows' })),
  /** After a lost response, `wasApplied` finds the new section. */
  installTemplate: (id: Id, options: Fields = {}, wasApplied?: () => Promise<{ seccion: SectionRecord } | undefined>) =>
    post(path`/templates/${id}/install`, options, {
      wasApplied,
      response: responseWith<{ seccion: SectionRecord }>({ seccion: 'nonEmptyRecord' }),
    }),
  saveTemplate: (template: { seccion: string; descripcion: string }) =>
    post(path`/templates`, template, { response: anyRecord<{ se_quito?: string[] }> }),
  publishTemplate: (id: Id) => post(path`/templates/${id}/publish`),
  deleteTemplate: (id: Id) => del(path`/templates/${id}`),
}
