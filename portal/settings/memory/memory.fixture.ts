import type { AssistantMemory } from '#core/api/knowledgeRecords.ts'

export const NO_MEMORY: AssistantMemory = {
  perfil: [],
  estilo: [],
  voz: 'auto',
  memorias: [],
  scripts: [],
  formatos: [],
  archivos: [],
  sin_uso: [],
}

const written = {
  version: 2,
  ejecuciones: 10,
  activo: true,
  codigo: 'const filas = await leer(archivo)\n'.repeat(2000),
}
const idle = { tipo: 'script', estado: 'archivado', ultimo_uso: '2025-03-01T01:30:00Z' }

export const FULL_MEMORY: AssistantMemory = {
  perfil: [{ id: 1, texto: 'Lleva las ventas.' }],
  estilo: [{ id: 2, texto: 'Sin emojis.' }],
  voz: 'nunca',
  memorias: Array.from({ length: 120 }, (_, id) => ({
    id,
    tipo: id ? 'empresa' : 'ritual',
    alcance: 'empresa',
    texto: `El proveedor ${id} cobra a treinta días.`,
  })),
  scripts: [
    { ...written, nombre: 'extracto', descripcion: 'Lee el banco.', firma: 'a', fallas: 2, updated_at: 0 },
    { ...written, nombre: 'pausado', descripcion: 'Lee precios.', firma: 'b', fallas: 0, updated_at: 0, activo: false },
  ],
  formatos: [
    { ...written, alcance: 'usuario', nombre: 'deuda', descripcion: 'Mi deuda', formato: 'xlsx' },
    { ...written, alcance: 'empresa', nombre: 'deuda', descripcion: 'Deuda de todos', formato: 'pdf' },
  ],
  archivos: ['a', 'b'].map((firma) => ({
    id: firma,
    nombre: `Archivo ${firma} con un nombre larguísimo.xlsx`,
    firma,
    filas: 12_000,
    size: 500,
  })),
  sin_uso: [
    { ...idle, clave: 'mio', titulo: 'Mío', fijado: true, propio: true },
    { ...idle, clave: 'ajeno', titulo: 'Ajeno', fijado: false, propio: false },
  ],
}
