/*
 * Holds the wording of the hall plan editor as pairs of Russian and English text, each under a key
 * that code asks for instead of the text itself. In useDrawing the catalogue goes to useMessages,
 * and the t that comes back turns a key, with values for its placeholders where there are any,
 * into the text of a notice. Some entries are whole sentences, while others are labels or
 * fragments that get joined with figures and names at run time. Nothing here has state or runs in
 * an order; what has to agree are the keys, the placeholders and the two languages of a pair.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * Russian comes first in each pair, so swapped texts still compile but show the wrong language.
 * The satisfies clause checks the entries yet keeps the exact keys in the type, which an
 * annotation could widen. A {name} must be spelt alike in both texts and in the caller's values.
 * Some keys serve as parts: a clash over a hall of 8 by 6 is told with hallSize as its name and "8
 * × 6 m" as its value, the unit being metre. After planGone or crowded, useDrawing has already
 * taken the server's state as stored, so saving again goes through unless others change the plan
 * once more.
 */
export const hallEditorMessages = {
  editorTitle: ['Редактор схемы зала', 'Hall plan editor'],
  onlyWide: [
    'В текущей версии отсутствует возможность редактирования. Работать с редактором можно в версии для компьютера.',
    'Plans can’t be edited in this version. The editor works in the version for computers.',
  ],
  planGone: [
    'Схему удалил кто-то ещё. Сохраните ещё раз, чтобы она осталась',
    'Somebody else has removed the plan. Save again to keep it',
  ],
  showAtTill: ['Показывать схему в терминале?', 'Show the plan in the terminal?'],
  show: ['Показывать', 'Show it'],
  notNow: ['Не сейчас', 'Not now'],
  notPlaced: ['нет на схеме', 'not on the plan'],
  crowded: [
    '«{name}»: кто-то поставил сюда и другую плитку. Сдвиньте одну из них или сохраните как есть',
    '"{name}": somebody has put another tile here, too. Move one of them, or save them as they are',
  ],
  takenPlace: [
    'Там для плитки нет места: она встала так близко, как можно',
    'There is no room for the tile there: it stands as near as it can',
  ],
  noRoom: ['Для плитки здесь нет места', 'There is no room for the tile here'],

  settings: ['Настройки', 'Settings'],
  help: ['Помощь', 'Help'],
  preview: ['Предпросмотр', 'Preview'],
  fullScreen: ['На весь экран', 'Full screen'],

  begin: ['Начало работы', 'Getting started'],
  beginText: [
    'Нажмите и удерживайте плитку, чтобы переместить её в рабочую область редактора.',
    'Press and hold a tile to move it to the hall.',
  ],
  noTiles: ['Нет доступных плиток', 'There are no tiles'],

  editTile: ['Редактировать плитку', 'Edit the tile'],
  removeTile: ['Убрать плитку со схемы', 'Take the tile off the plan'],
  findTile: ['Показать плитку в зале', 'Show the tile in the hall'],
  shape: ['Форма', 'Shape'],
  circle: ['Круг', 'Circle'],
  quad: ['Прямоугольник', 'Rectangle'],
  size: ['Размер', 'Size'],
  leastTile: ['Одна сторона минимум 1м', 'Each side at least 1 m'],
  width: ['Ширина', 'Width'],
  height: ['Высота', 'Height'],
  place: ['Позиция', 'Position'],
  metre: ['м', 'm'],

  floor: ['Рабочая область', 'Hall'],
  hallSize: ['Размер зала', 'Hall size'],
  leastHall: ['Одна сторона минимум 5м', 'Each side at least 5 m'],
  newShape: ['Форма плитки по умолчанию', 'Shape of new tiles'],
  newSize: ['Размер плитки по умолчанию', 'Size of new tiles'],

  shown: ['Информация на плитках', 'Shown on the tiles'],
  table: ['Плитка', 'Tile'],
  showNumber: ['Номер', 'Number'],
  showTitle: ['Название', 'Name'],
  employee: ['Сотрудник', 'Employee'],
  showFullName: ['Ф.И.О.', 'Full name'],
  showPhoto: ['Фото', 'Photo'],
  receipts: ['Информация о чеках', 'Receipts'],
  showNumberOfCustomers: ['Кол-во клиентов', 'Number of guests'],
  showAmount: ['Сумма чеков', 'Amount'],
  showTime: ['Время посадки', 'Time of seating'],

  mouse: ['Взаимодействие мышкой', 'Working with the mouse'],
  drag: ['Нажать и тянуть(левая кнопка мыши)', 'Press and drag (left button)'],
  dragText: [
    'Так плитка попадает из списка в зал, а те, что уже стоят в зале, меняют место и размер. На планшете то же делает палец.',
    'This brings a tile from the list into the hall, and moves and resizes those that stand there. On a tablet a finger does the same.',
  ],
  click: ['Одиночный щелчок(левая кнопка мыши)', 'Single click (left button)'],
  clickText: [
    'Щелчок по плитке выбирает её, щелчок по пустому месту зала снимает выбор.',
    'A click on a tile selects it, one on the empty floor clears the selection.',
  ],
  wheel: ['Нажать и тянуть(колесо мыши)', 'Press and drag (wheel)'],
  wheelText: [
    'Нажмите колесо и ведите мышь: зал движется без полос прокрутки.',
    'Press the wheel and move the mouse: the hall follows without its scroll bars.',
  ],
  editor: ['Редактор', 'Editor'],
  zoomIn: ['Увеличение', 'Zoom in'],
  zoomInText: ['Увеличивает масштаб рабочей области.', 'Enlarges the scale of the hall.'],
  zoomOut: ['Уменьшение', 'Zoom out'],
  zoomOutText: ['Уменьшает масштаб рабочей области.', 'Reduces the scale of the hall.'],
  fit: ['Вместить всё', 'Fit everything'],
  fitText: [
    'Редактор ищет масштаб и место, при которых все плитки видны на одном экране. Это удаётся не всегда: например, когда зал велик, а мельче масштаб уже не бывает.',
    'The editor looks for a scale and a place at which all tiles fit on one screen. It can’t always: a hall may be too large even for the smallest scale.',
  ],
  hallSizeText: ['Размер зала задаётся в метрах.', 'The size of the hall is given in metres.'],
  newShapeText: [
    'Форма плиток, которых ещё нет в рабочей области.',
    'The shape of tiles that aren’t in the hall yet.',
  ],
  newSizeText: [
    'Размер плиток, которых ещё нет в рабочей области.',
    'The size of tiles that aren’t in the hall yet.',
  ],
  step: ['Шаг перемещения', 'Step of movement'],
  stepText: [
    'Плитки двигаются плавно, без привязки к сетке. Чтобы поставить их ровно, введите числа в поле «Позиция».',
    'Tiles move freely and don’t snap to the grid. To line them up, type figures into “Position”.',
  ],
  shownHelp: ['Раздел информация на плитках', 'Shown on the tiles'],
  shownText: [
    'Здесь выбирают, что показывают плитки.',
    'This section chooses what the tiles show.',
  ],
} satisfies Catalogue
