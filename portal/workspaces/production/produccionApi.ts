/*
 * Wraps the server calls for recipes, production orders and costing projects, all under
 * `/produccion`. Each call pairs a path with a check of the response, usually by the key that
 * holds the record or list. The reads accept an abort signal, and the writes don't.
 */
import { assertRowUnchanged } from '#core/api/concurrentChanges.ts'
import { anyResponse, listIn, recordIn } from '#core/api/responseChecks.ts'
import { createOperationalApi, path } from '../shared/operationalApi.ts'
import type {
  CostingProject,
  NewOrder,
  NewProject,
  NewRecipe,
  ProductionOrder,
  ProductionRecipe,
  ProjectEntry,
} from './records.ts'

const { get, post } = createOperationalApi(path`/produccion`)
/**
 * Creating and completing an order both answer with the order under `orden`, so they share this
 * check.
 */
const orderResponse = recordIn<ProductionOrder>('orden')

export const produccionApi = {
  recetas: (signal?: AbortSignal) => get(path`/recetas`, listIn<ProductionRecipe>('recetas'), { signal }),
  crearReceta: (recipe: NewRecipe) => post(path`/recetas`, recipe, recordIn<ProductionRecipe>('receta')),

  ordenes: (signal?: AbortSignal) => get(path`/ordenes`, listIn<ProductionOrder>('ordenes'), { signal }),
  crearOrden: (order: NewOrder) => post(path`/ordenes`, order, orderResponse),
  // `shown` is the order as the user saw it. Only `estado` is compared, so a change in another
  // field doesn't stop the completion. The check must be awaited before the post.
  async completarOrden(shown: ProductionOrder) {
    // Throw if a colleague has already completed the order. Otherwise its materials and products would be moved twice.
    await assertRowUnchanged(shown, produccionApi.ordenes, ['estado'])
    return post(path`/ordenes/${shown.id}/completar`, {}, orderResponse)
  },

  proyectos: (signal?: AbortSignal) => get(path`/proyectos`, listIn<CostingProject>('proyectos'), { signal }),
  crearProyecto: (project: NewProject) => post(path`/proyectos`, project, recordIn<CostingProject>('proyecto')),
  registrarEnProyecto: (id: string, entry: ProjectEntry) => post(path`/proyectos/${id}/registros`, entry, anyResponse),
}
