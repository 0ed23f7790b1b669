import { anyReply, listIn, recordIn } from '#core/api/answers.ts'
import { mustStillRead } from '#core/api/newest.ts'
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
const anOrder = recordIn<ProductionOrder>('orden')

export const produccionApi = {
  recetas: (signal?: AbortSignal) => get(path`/recetas`, listIn<ProductionRecipe>('recetas'), { signal }),
  crearReceta: (recipe: NewRecipe) => post(path`/recetas`, recipe, recordIn<ProductionRecipe>('receta')),

  ordenes: (signal?: AbortSignal) => get(path`/ordenes`, listIn<ProductionOrder>('ordenes'), { signal }),
  crearOrden: (order: NewOrder) => post(path`/ordenes`, order, anOrder),
  async completarOrden(shown: ProductionOrder) {
    // Completed by a colleague, it would move its materials and products again.
    await mustStillRead(shown, produccionApi.ordenes, ['estado'])
    return post(path`/ordenes/${shown.id}/completar`, {}, anOrder)
  },

  proyectos: (signal?: AbortSignal) => get(path`/proyectos`, listIn<CostingProject>('proyectos'), { signal }),
  crearProyecto: (project: NewProject) => post(path`/proyectos`, project, recordIn<CostingProject>('proyecto')),
  registrarEnProyecto: (id: string, entry: ProjectEntry) => post(path`/proyectos/${id}/registros`, entry, anyReply),
}
