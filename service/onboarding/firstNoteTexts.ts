interface FirstNotes {
  title: string
  article: string
  todo: string
}

/** What a new account begins with, in the languages of the client. */
export const firstNoteTexts = {
  en: {
    title: 'A place for your thoughts',
    article: `Short thoughts go into **Quenz**, longer ones become **notes** like this one.

- A word after # is a tag, and finds all that belongs together.
- Pictures, files and recordings go straight into the text.
- What others should read, you publish on your blog. Switch it on first: press your picture, then “My blog”.

This note is yours: change it, or delete it. #start`,
    todo: `My first days here #start

- [x] Take a look around
- [ ] Write down one thought
- [ ] Find it again with the search`,
  },
  zh: {
    title: '安放想法的地方',
    article: `简短的想法写进**闪念**，长一些的就成为像这样的**笔记**。

- 以 # 开头的词就是标签，能把相关的内容聚在一起。
- 图片、文件和录音可以直接放进正文。
- 想让别人读到的内容，可以发布到你的博客。请先点开头像，在“我的博客”中开启。

这条笔记属于你：可以修改，也可以删除。 #开始`,
    todo: `刚来的这几天 #开始

- [x] 四处看看
- [ ] 写下一个想法
- [ ] 再用搜索找到它`,
  },
  'zh-TW': {
    title: '安放想法的地方',
    article: `簡短的想法寫進**閃念**，長一些的就成為像這樣的**筆記**。

- 以 # 開頭的詞就是標籤，能把相關的內容聚在一起。
- 圖片、檔案和錄音可以直接放進內文。
- 想讓別人讀到的內容，可以發布到你的部落格。請先點開頭像，在「我的部落格」中開啟。

這則筆記屬於你：可以修改，也可以刪除。 #開始`,
    todo: `剛來的這幾天 #開始

- [x] 四處看看
- [ ] 寫下一個想法
- [ ] 再用搜尋找到它`,
  },
  ar: {
    title: 'مكان لأفكارك',
    article: `الأفكار القصيرة تُكتب في **Quenz**، أما الأطول فتصبح **ملاحظات** مثل هذه.

- الكلمة التي تلي # وسم، وهو يجمع كل ما يرتبط ببعضه.
- تُضاف الصور والملفات والتسجيلات إلى النص مباشرة.
- ما تريد أن يقرأه الآخرون، انشره في مدونتك. فعّلها أولًا في الإعدادات.

هذه الملاحظة لك: عدّلها أو احذفها. #البداية`,
    todo: `أيامي الأولى هنا #البداية

- [x] إلقاء نظرة على المكان
- [ ] كتابة فكرة واحدة
- [ ] العثور عليها من جديد بالبحث`,
  },
  de: {
    title: 'Ein Ort für deine Gedanken',
    article: `Kurze Gedanken kommen in **Quenz**, längere werden zu **Notizen** wie dieser.

- Ein Wort nach # ist ein Schlagwort und findet alles, was zusammengehört.
- Bilder, Dateien und Aufnahmen kommen direkt in den Text.
- Was andere lesen sollen, veröffentlichst du in deinem Blog. Schalte ihn zuerst in den Einstellungen ein.

Diese Notiz gehört dir: Ändere sie, oder lösche sie. #anfang`,
    todo: `Meine ersten Tage hier #anfang

- [x] Mich umsehen
- [ ] Einen Gedanken aufschreiben
- [ ] Ihn mit der Suche wiederfinden`,
  },
  es: {
    title: 'Un lugar para tus ideas',
    article: `Las ideas breves van en **Quenz**; las más largas se convierten en **notas** como esta.

- Una palabra tras # es una etiqueta y reúne todo lo que va junto.
- Las imágenes, los archivos y las grabaciones van directamente en el texto.
- Lo que quieras que lean los demás, publícalo en tu blog. Actívalo antes en los ajustes.

Esta nota es tuya: cámbiala o elimínala. #inicio`,
    todo: `Mis primeros días aquí #inicio

- [x] Echar un vistazo
- [ ] Escribir una idea
- [ ] Volver a encontrarla con la búsqueda`,
  },
  fr: {
    title: 'Un endroit pour vos idées',
    article: `Les idées courtes vont dans **Quenz**, les plus longues deviennent des **notes** comme celle-ci.

- Un mot après # est un tag, qui rassemble tout ce qui va ensemble.
- Les images, les fichiers et les enregistrements se placent directement dans le texte.
- Ce que d’autres doivent lire, publiez-le sur votre blog. Activez-le d’abord dans les paramètres.

Cette note est à vous : modifiez-la ou supprimez-la. #début`,
    todo: `Mes premiers jours ici #début

- [x] Faire le tour
- [ ] Écrire une idée
- [ ] La retrouver avec la recherche`,
  },
  ja: {
    title: '考えをしまっておく場所',
    article: `短い考えは **Quenz** に、長いものはこのような**ノート**になります。

- # に続く言葉はタグで、関係のあるものがまとまります。
- 画像、ファイル、録音は本文にそのまま入れられます。
- ほかの人に読んでもらいたいものは、ブログで公開できます。まず設定でブログをオンにしてください。

このノートはあなたのものです。書き換えても、削除してもかまいません。 #はじめに`,
    todo: `ここでの最初の日々 #はじめに

- [x] 見てまわる
- [ ] 考えをひとつ書く
- [ ] それを検索でもう一度見つける`,
  },
  ka: {
    title: 'ადგილი თქვენი ფიქრებისთვის',
    article: `მოკლე ფიქრები **Quenz**-ში იწერება, გრძელი კი ასეთი **ჩანაწერი** ხდება.

- სიტყვა # ნიშნის შემდეგ თეგია და ერთად აგროვებს ყველაფერს, რაც ერთმანეთს უკავშირდება.
- სურათები, ფაილები და ჩანაწერები პირდაპირ ტექსტში ჯდება.
- რაც სხვებმა უნდა წაიკითხონ, თქვენს ბლოგზე გამოაქვეყნეთ. ჯერ პარამეტრებში ჩართეთ ის.

ეს ჩანაწერი თქვენია: შეცვალეთ ან წაშალეთ. #დასაწყისი`,
    todo: `ჩემი პირველი დღეები აქ #დასაწყისი

- [x] დათვალიერება
- [ ] ერთი ფიქრის ჩაწერა
- [ ] მისი ხელახლა პოვნა ძიებით`,
  },
  ko: {
    title: '생각을 담아 두는 곳',
    article: `짧은 생각은 **Quenz**에 적고, 긴 글은 이런 **노트**가 돼요.

- # 뒤에 오는 낱말은 태그예요. 서로 관련된 것을 모아 줘요.
- 사진, 파일, 녹음은 본문에 바로 넣을 수 있어요.
- 다른 사람에게 보여 주고 싶은 글은 블로그에 발행하세요. 먼저 설정에서 블로그를 켜 주세요.

이 노트는 당신의 것이에요. 고쳐도 되고 삭제해도 돼요. #시작`,
    todo: `이곳에서의 첫 며칠 #시작

- [x] 둘러보기
- [ ] 생각 하나 적기
- [ ] 검색으로 다시 찾기`,
  },
  nl: {
    title: 'Een plek voor je gedachten',
    article: `Korte gedachten komen in **Quenz**, langere worden **notities** zoals deze.

- Een woord na # is een tag en brengt alles bij elkaar wat bij elkaar hoort.
- Afbeeldingen, bestanden en opnamen komen gewoon in de tekst.
- Wat anderen mogen lezen, publiceer je op je blog. Zet die eerst aan in de instellingen.

Deze notitie is van jou: pas haar aan, of verwijder haar. #begin`,
    todo: `Mijn eerste dagen hier #begin

- [x] Rondkijken
- [ ] Eén gedachte opschrijven
- [ ] Die met de zoekfunctie terugvinden`,
  },
  pl: {
    title: 'Miejsce na twoje myśli',
    article: `Krótkie myśli trafiają do **Quenz**, a dłuższe stają się **notatkami** takimi jak ta.

- Słowo po znaku # to tag. Zbiera wszystko, co do siebie pasuje.
- Obrazy, pliki i nagrania wstawiasz prosto do tekstu.
- To, co mają przeczytać inni, opublikuj na swoim blogu. Najpierw włącz go w ustawieniach.

Ta notatka jest twoja: zmień ją albo usuń. #początek`,
    todo: `Moje pierwsze dni tutaj #początek

- [x] Rozejrzeć się
- [ ] Zapisać jedną myśl
- [ ] Znaleźć ją przez wyszukiwanie`,
  },
  pt: {
    title: 'Um lugar para suas ideias',
    article: `Ideias curtas vão para o **Quenz**; as mais longas viram **notas** como esta.

- Uma palavra depois de # é uma tag e reúne tudo o que combina.
- Imagens, arquivos e gravações entram direto no texto.
- O que os outros devem ler, você publica no seu blog. Ative-o antes nas configurações.

Esta nota é sua: mude-a ou apague-a. #início`,
    todo: `Meus primeiros dias aqui #início

- [x] Dar uma olhada
- [ ] Escrever uma ideia
- [ ] Encontrá-la de novo pela busca`,
  },
  ru: {
    title: 'Место для ваших мыслей',
    article: `Короткие мысли записывайте в **Quenz**, а длинные становятся **заметками**, как эта.

- Слово после # — это тег: он собирает всё, что связано между собой.
- Изображения, файлы и записи вставляются прямо в текст.
- То, что должны прочитать другие, опубликуйте в своём блоге. Сначала включите его в настройках.

Эта заметка ваша: измените её или удалите. #начало`,
    todo: `Мои первые дни здесь #начало

- [x] Осмотреться
- [ ] Записать одну мысль
- [ ] Найти её через поиск`,
  },
  tr: {
    title: 'Düşünceleriniz için bir yer',
    article: `Kısa düşünceler **Quenz** içine yazılır, uzun olanlar bunun gibi **notlara** dönüşür.

- # işaretinden sonraki sözcük bir etikettir ve birbiriyle ilgili her şeyi toplar.
- Resimler, dosyalar ve kayıtlar doğrudan metne eklenir.
- Başkalarının okumasını istediklerinizi blogunuzda yayımlayın. Önce ayarlardan blogu açın.

Bu not sizin: değiştirin ya da silin. #başlangıç`,
    todo: `Buradaki ilk günlerim #başlangıç

- [x] Etrafa bakmak
- [ ] Bir düşünce yazmak
- [ ] Onu aramayla yeniden bulmak`,
  },
  uk: {
    title: 'Місце для ваших думок',
    article: `Короткі думки записуйте в **Quenz**, а довші стають **нотатками**, як ця.

- Слово після # — це тег: він збирає все, що пов’язане між собою.
- Зображення, файли й записи вставляються просто в текст.
- Те, що мають прочитати інші, опублікуйте у своєму блозі. Спершу увімкніть його в налаштуваннях.

Ця нотатка ваша: змініть її або видаліть. #початок`,
    todo: `Мої перші дні тут #початок

- [x] Роззирнутися
- [ ] Записати одну думку
- [ ] Знайти її через пошук`,
  },
} satisfies Record<string, FirstNotes>
