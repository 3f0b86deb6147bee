/*
 * Gives the goods screens their wordings, kept under keys that the screens look up with `t` from
 * `useMessages(goodsMessages)`. An entry is either a pair, Russian first and English second, or
 * one Russian string. Names in braces are filled in by the caller: `useFinish` passes `name` to
 * `booked`, and with a supply of 1350 the notice reads “Проведено: Поставка, 1 350,00” and so on.
 * A placeholder and the argument passed for it must therefore be renamed together, in both
 * languages. Some tests look for pieces of the Russian text, such as “Новый документ”, and follow
 * a change of wording.
 */
import type { Catalogue } from '@/core/i18n/translator'
import { documentKinds } from '@/domain/goods/messages'

/**
 * The place of the `documentKinds` spread matters: a key above it gives way to the same key in
 * there, a key below it wins. `useNewDocument` calls `t(kind)`, and the wordings for `supply` and
 * `write-off` come in only through the spread. `information` has a second use beside its own:
 * `changesIn` puts it among the `names` of `notTakenOver` when the heading has changed.
 * `goneOnWith` and `goneOnWithOnPhone` say the same but name different buttons, so a change to one
 * mostly concerns the other. `satisfies` checks the shape and still leaves the exact keys in the
 * type.
 */
export const goodsMessages = {
  headerName: ['Движение товара', 'Movement of goods'],
  headerMoving: ['Движение товара', 'Moving goods'],
  date: ['Дата', 'Date'],
  time: ['Время', 'Time'],
  operationType: ['Тип операции', 'Operation type'],
  from: ['Откуда', 'From'],
  to: ['Куда', 'To'],
  guilds: 'Отделы',
  category: ['Категория', 'Category'],
  employee: ['Сотрудник', 'Employee'],
  organization: ['Организация', 'Organization'],
  comment: ['Комментарий', 'Comment'],
  commentNotRequired: 'Комментарий (необязательно)',

  ...documentKinds,
  writeoff: ['Списание', 'Writeoff'],
  displacement: ['Перемещение', 'Displacement'],
  displacementDepartment: ['Перемещение между отделами', 'Displacement department'],
  movingBetweenDep: ['Перемещение между отделами от', 'Move between departments from'],
  postingName: ['Оприходование излишков', 'Posting surplus'],
  inventory: ['Инвентаризация', 'Inventory'],

  noDocuments: ['За этот период документов нет', 'No documents in this period'],
  noDocumentsText: [
    'Здесь видно, что пришло от поставщиков, что списали и что перешло из отдела в отдел.',
    'Here you see what suppliers have brought, what was written off, and what went between departments.',
  ],

  // Steps
  newSupply: ['Новая поставка', 'New supply'],
  newWrightOff: ['Новое списание', 'New wright off'],
  information: 'Информация',
  posChoose: ['Выбор позиций', 'Choose position'],
  choosePosCount: 'Выбор позиций и их количества',
  busket: ['Корзина', 'Basket'],
  formalization: ['Оформление', 'Formalization'],
  finish: ['Завершить', 'Finish'],
  notComplet: 'Не все поля заполнены',
  notInStock: [
    'У этого юридического лица такого товара нет. Новый заводят в «Складских остатках»: введённое здесь останется.',
    'This legal entity has no such goods. New ones are made in “Stock balance”: what was entered here stays.',
  ],
  alreadyIn: [
    '«{name}» уже в документе: новые числа заменят прежние',
    '“{name}” is in the document already: new figures will replace the old ones',
  ],
  booked: ['Проведено: {name}', 'Booked: {name}'],
  underWay: [
    'В другом окне заполняют ещё один такой документ. Здесь начат новый',
    'Another document of this kind is under way in another window. This is a new one',
  ],
  notTakenOver: [
    'Документ проведён таким, каким был при первом нажатии. Изменённое потом в него не вошло: {names}',
    'The document was booked as it was at the first press. What was changed since is not in it: {names}',
  ],
  goodsGone: [
    'Этих товаров здесь больше нет, в документ они не войдут: {names}',
    'These goods are no longer here and won’t be in the document: {names}',
  ],
  goneOnWith: [
    'Продолжаете начатое: {name}. Новый документ: «Отмена»',
    'You go on with: {name}. For a new document press “Cancel”',
  ],
  goneOnWithOnPhone: [
    'Продолжаете начатое: {name}. Новый документ: крестик на первом шаге',
    'You go on with: {name}. For a new document press the cross on the first step',
  ],
  datedToday: [
    'Документ начат {begun}. Дата в нём теперь сегодняшняя, {today}',
    'The document was begun on {begun}. It is now dated today, {today}',
  ],
  tooMuch: ['Столько товара в отделе нет', 'The department hasn’t got that much'],
  chooseGuild: ['Выберите отдел на первом шаге', 'Choose the workshop in the first step'],

  // The heading's fields
  dateSup: ['Дата поставки', 'Supply date'],
  timeSup: ['Время поставки', 'Supply time'],
  dateWrightoff: 'Дата списания',
  timeWrightoff: 'Время списания',
  dateDisplacement: ['Дата перемещения', 'Date displacement'],
  timeDisplacement: ['Время перемещения', 'Time displacement'],
  supplier: ['Поставщик', 'Supplier'],
  legalPerson: ['Юридическое лицо', 'Legal entity'],
  writeoffFrom: ['Откуда списать', 'Where to write off'],
  notWrightoff: ['Не списывать', 'Do not write off'],
  sameDepartment: ['Выберите два разных отдела', 'Choose two different departments'],
  guild: ['Отдел', 'Workshop'],

  // Lines
  stock: ['Склад', 'Stock'],
  choosePos: ['Выберите позиции поставки', 'Select delivery items'],
  choosen: ['выбрано', 'chosen'],
  listGoods: 'Список товаров',
  posName: ['Наименование', 'Name'],
  productName: ['Наименование', 'Name of product'],
  packing: ['Фасовка', 'Packing'],
  tableHeaderAmount: ['Кол-во', 'Amount'],
  forOne: ['За 1 штуку, ₽', 'For 1'],
  final: ['Итого', 'Total'],
  productPrice: ['Стоимость, ₽', 'Price, ₽'],
  productSummary: ['Сумма, ₽', 'Summary, ₽'],
  currentBalance: ['Текущий остаток', 'Current balance'],
  stockAmount: ['Текущий остаток', 'Stock amount'],
  posAmount: ['Кол-во позиций', 'Number of positions'],
  sum: ['Сумма', 'Summery'],
  writeoffCount: ['Списывается', 'Writeoff count'],
  writeoffDetail: ['Информация о списании', 'Writeoff detail'],

  // Questions
  notEnough: [
    'По данным позициям недостаточный остаток',
    'Insufficient balance for given positions',
  ],
  notEnoughShort: 'Недостаточный остаток',
  notEnoughText: [
    'Завершить операцию с вычитанием остатка по данным позициям в минус?',
    'Complete the operation with the subtraction of the remainder of the given positions in minus?',
  ],
  overdrawn: ['На счёте не хватает денег', 'The account hasn’t got that much'],
  overdrawnText: [
    'После поставки на счёте «{name}» будет {left}. Провести?',
    'After the supply the account “{name}” will stand at {left}. Book it?',
  ],
  editSupply: 'Редактировать поставку',
  removeSupply: 'Удалить поставку',
  removePopupTitle: ['Удалить поставку?', 'Remove the supply?'],
  removePopupText: [
    'Сумма вернется на счета, а товар будет аннулирован!',
    'The money returns to the accounts, and the goods leave the stock.',
  ],
  removePopupSuccessBtn: ['Удалить', 'Delete'],
  supplyHasChanged: [
    'Пока вы правили поставку, её изменили. Это уже в вашей корзине, кроме того, что поменяли вы сами. Сохранить?',
    'The supply has been changed while you were editing it. Your basket has it all, but for what you have changed yourself. Save?',
  ],
  savePopupText: [
    'Вы точно хотите сохранить результат? После редактирования сумма и товар могут измениться.',
    'Are you sure you want to keep the result? After editing, the amount and item may change.',
  ],
  savePopupSuccessBtn: ['Сохранить', 'Save'],
} satisfies Catalogue
