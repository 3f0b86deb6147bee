/*
 * Holds the texts of the inventory screens by key: a pair gives the Russian first and the English
 * second, a single string serves both languages. Words in braces are places to be filled, so
 * `countedOf` with n 3 and all 12 reads "Counted 3 of 12", and both texts of a pair need the same
 * names in braces. The texts follow the work from the list through the choice of departments and
 * the counting to the question before the end, after which the stock holds what was counted.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * `satisfies` checks the shape against `Catalogue` yet keeps the exact keys in the type. Some
 * texts state rules of counting and have to change together with them: an empty amount is not a
 * zero, so `errorSave` asks for the 0 outright. `movedText` explains the choice between `counted`
 * and `withMovement`: with 10 counted and 2 booked out since, 8 is right if the goods left after
 * the count, but 10 if they had left before it and only the booking came later.
 */
export const inventoryMessages = {
  headerName: ['Инвентаризация', 'Inventory'],
  /** Path and first step are named alike in both languages. */
  section: 'Инвентаризация',
  information: 'Информация',
  date: ['Дата', 'Date'],
  time: ['Время', 'Time'],
  name: ['Название', 'Name'],
  status: ['Статус', 'Status'],
  employee: ['Сотрудник', 'Employee'],
  stock: ['Склад', 'Stock'],
  allPositions: ['Все позиции', 'All position'],
  chooseText: ['Выберите отделы для инвентаризации', 'Select workshops for inventory'],
  chooseName: ['Название инвентаризации', 'Inventory name'],
  listOfGoods: 'Список товаров',
  finish: ['Завершить', 'Finish'],
  saveClose: ['Сохранить и закрыть', 'Save and close'],
  folderChoose: ['Выбор папок', 'Choose folder'],
  newInventory: ['Новая инвентаризация', 'New inventory'],
  cafeOpened: 'При открытом заведении нельзя проводить инвентаризацию',
  ended: ['Инвентаризация уже завершена', 'The inventory has already been finished'],
  noInventories: ['Инвентаризаций пока не было', 'No inventories yet'],
  noInventoriesText: [
    'Посчитайте товар в отделе, и остатки на складе станут такими, как на полке.',
    'Count the goods of a department, and the stock will say what lies on the shelf.',
  ],
  begin: ['Начать подсчёт', 'Begin counting'],
  productName: ['Наименование товара', 'Name of product'],
  productAccounting: ['Кол-во склад', 'Number of records'],
  productFact: ['Кол-во факт', 'Number of fact'],
  productDifference: ['Разница', 'Difference'],
  productPrice: ['Стоимость, ₽', 'Price, ₽'],
  productSummary: ['Сумма, ₽', 'Summary, ₽'],
  countedElsewhere: [
    'Красным показано, сколько насчитали на другом устройстве. Нажмите ещё раз, чтобы осталось ваше',
    'What was counted on another device is shown in red. Press again to keep your own counts',
  ],
  savedAmount: ['сохранено: {amount}', 'saved: {amount}'],
  countedOf: ['Подсчитано {n} из {all}', 'Counted {n} of {all}'],
  boxHint: [
    'Галочка у количества: столько же, сколько на складе',
    'Tick beside the amount: as many as the books say',
  ],
  unsaved: ['не сохранено: {n}', 'not saved: {n}'],
  cameTooLate: ['Посчитано здесь, но не вошло', 'Counted here, but too late'],

  // The question before the end
  endQuestion: ['Завершить инвентаризацию?', 'Finish the inventory?'],
  endText: [
    'На складе станет столько, сколько насчитано.',
    'The stock will hold what was counted.',
  ],
  movedText: [
    'У первых позиций остаток после подсчёта изменился. Если сам товар ушёл или пришёл до подсчёта, верно насчитанное; если после, верно число с движением.',
    'The stock of the first lines has changed since they were counted. If the goods themselves came or went before the count, the count is right; if after it, the figure with movement is.',
  ],
  chooseForAll: ['Для всех', 'For all'],
  counted: ['Насчитано', 'Counted'],
  withMovement: ['С движением', 'With movement'],
  bookedNow: ['Сейчас на складе', 'In stock now'],
  elsewhere: ['Считали на другом устройстве', 'Counted on another device'],
  doubtText: [
    'Товар с пометкой проверьте: проданное сразу после подсчёта могло не учесться.',
    'Check goods with a note: what was sold right after the count may be missing here.',
  ],
  booksMoved: [
    'Остатки только что изменились. Проверьте, что станет теперь',
    'The stock has just changed. Check what it will be now',
  ],
  errorSave: 'Введите подсчитанное количество, либо укажите 0 в пустых полях',
} satisfies Catalogue
