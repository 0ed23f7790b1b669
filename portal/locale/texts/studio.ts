/*
 * Labels a live preview panel for a section: opening, resizing, refreshing and closing it,
 * choosing a desktop or mobile view, and reading its activity and change log. Each entry gives
 * Spanish, English and Portuguese in that order.
 */
import { defineTexts } from '../translate.ts'

/**
 * studio.resize_hint names two gestures, dragging and double-clicking, so it must change if the
 * panel's handle does. The ids studio.escritorio and studio.movil end in Spanish words without
 * accents; those endings are part of the id and stay fixed when the visible labels change.
 */
export const studioTexts = defineTexts({
  own: {
    'studio.toggle': ['Ver diseño en vivo', 'Show live studio', 'Ver design ao vivo'],
    'studio.live': ['En vivo', 'Live', 'Ao vivo'],
    'studio.panel': ['Vista previa de la sección', 'Section live preview', 'Prévia da seção'],
    'studio.resize': ['Ajustar ancho del panel', 'Resize preview panel', 'Ajustar a largura do painel'],
    'studio.resize_hint': ['Arrastrá para ajustar · Doble clic para restablecer', 'Drag to resize · Double-click to reset', 'Arraste para ajustar · Clique duas vezes para redefinir'],
    'studio.activity': ['Actividad', 'Activity', 'Atividade'],
    'studio.open': ['Abrir sección completa', 'Open full section', 'Abrir seção completa'],
    'studio.close': ['Cerrar panel', 'Close panel', 'Fechar painel'],
    'studio.sections': ['Secciones', 'Sections', 'Seções'],
    'studio.device': ['Dispositivo', 'Device', 'Dispositivo'],
    'studio.escritorio': ['Escritorio', 'Desktop', 'Computador'],
    'studio.movil': ['Móvil', 'Mobile', 'Celular'],
    'studio.refresh': ['Actualizar vista', 'Refresh preview', 'Atualizar prévia'],
    'studio.notes': ['Ajustes detectados', 'Detected refinements', 'Ajustes detectados'],
    'studio.log': ['Historial de cambios', 'Change log', 'Histórico de alterações'],
  },
})
