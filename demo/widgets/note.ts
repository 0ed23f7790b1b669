/*
 * Returns the text in the widget's source, without reading the scope.
 */
import { asText } from '#base/values.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default { kinds: ['nota'], data: (_, { fuente }) => ({ texto: asText(fuente?.texto) }) } satisfies WidgetFile
