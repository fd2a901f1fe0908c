export type MailKind = 'verification' | 'reset'

interface MailText {
  subject: string
  /** Above the link. */
  lead: string
}

/** The letters of the service in the languages of the client. */
export const mailTexts: Record<string, Record<MailKind, MailText>> = {
  en: {
    verification: {
      subject: 'Verify your email',
      lead: 'Open this link to verify your email and sign in to Quenzo:',
    },
    reset: {
      subject: 'Reset your password',
      lead: 'If you did not ask for a new password, ignore this mail. Otherwise open this link to choose one:',
    },
  },
  zh: {
    verification: { subject: '验证你的邮箱', lead: '打开此链接即可验证邮箱并登录 Quenzo：' },
    reset: { subject: '重置密码', lead: '如果不是你本人操作，请忽略这封邮件。要设置新密码，请打开此链接：' },
  },
  'zh-TW': {
    verification: { subject: '驗證你的電子郵件', lead: '開啟此連結即可驗證電子郵件並登入 Quenzo：' },
    reset: { subject: '重設密碼', lead: '如果不是你本人操作，請忽略這封郵件。要設定新密碼，請開啟此連結：' },
  },
  ar: {
    verification: {
      subject: 'تأكيد بريدك الإلكتروني',
      lead: 'افتح هذا الرابط لتأكيد بريدك الإلكتروني وتسجيل الدخول إلى Quenzo:',
    },
    reset: {
      subject: 'إعادة تعيين كلمة المرور',
      lead: 'إن لم تطلب تغيير كلمة المرور، فتجاهل هذه الرسالة. ولاختيار كلمة مرور جديدة، افتح هذا الرابط:',
    },
  },
  de: {
    verification: {
      subject: 'Bestätige deine E-Mail-Adresse',
      lead: 'Öffne diesen Link, um deine E-Mail-Adresse zu bestätigen und dich bei Quenzo anzumelden:',
    },
    reset: {
      subject: 'Neues Passwort für Quenzo',
      lead: 'Wenn du kein neues Passwort angefordert hast, ignoriere diese E-Mail einfach. Sonst öffne diesen Link, um eines zu wählen:',
    },
  },
  es: {
    verification: {
      subject: 'Verifica tu correo',
      lead: 'Abre este enlace para verificar tu correo e iniciar sesión en Quenzo:',
    },
    reset: {
      subject: 'Restablece tu contraseña',
      lead: 'Si no has pedido una contraseña nueva, ignora este mensaje. Para elegirla, abre este enlace:',
    },
  },
  fr: {
    verification: {
      subject: 'Confirmez votre adresse e-mail',
      lead: 'Ouvrez ce lien pour confirmer votre adresse e-mail et vous connecter à Quenzo :',
    },
    reset: {
      subject: 'Choisissez un nouveau mot de passe',
      lead: 'Si vous n’avez pas demandé de nouveau mot de passe, ignorez cet e-mail. Sinon, ouvrez ce lien pour le choisir :',
    },
  },
  ja: {
    verification: {
      subject: 'メールアドレスの確認',
      lead: '次のリンクを開くと、メールアドレスの確認が済み、Quenzoにログインできます：',
    },
    reset: {
      subject: 'パスワードの再設定',
      lead: 'お心当たりがない場合は、このメールを無視してください。新しいパスワードは、次のリンクから設定できます：',
    },
  },
  ka: {
    verification: {
      subject: 'დაადასტურეთ ელფოსტა',
      lead: 'გახსენით ეს ბმული, რომ ელფოსტა დაადასტუროთ და Quenzo-ში შეხვიდეთ:',
    },
    reset: {
      subject: 'პაროლის აღდგენა',
      lead: 'თუ პაროლის აღდგენა თქვენ არ მოგითხოვიათ, ამ წერილს ყურადღებას ნუ მიაქცევთ. ახალი პაროლის ასარჩევად გახსენით ეს ბმული:',
    },
  },
  ko: {
    verification: {
      subject: '이메일을 인증해 주세요',
      lead: '아래 링크를 열면 이메일이 인증되고 Quenzo에 로그인돼요:',
    },
    reset: {
      subject: '비밀번호 재설정',
      lead: '비밀번호 재설정을 요청하지 않았다면 이 메일은 무시하세요. 요청했다면 아래 링크에서 새 비밀번호를 정하세요:',
    },
  },
  nl: {
    verification: {
      subject: 'Bevestig je e-mailadres',
      lead: 'Open deze link om je e-mailadres te bevestigen en in te loggen bij Quenzo:',
    },
    reset: {
      subject: 'Kies een nieuw wachtwoord',
      lead: 'Heb je niet om een nieuw wachtwoord gevraagd? Dan kun je deze mail negeren. Open anders deze link om er een te kiezen:',
    },
  },
  pl: {
    verification: {
      subject: 'Potwierdź adres e-mail',
      lead: 'Otwórz ten link, aby potwierdzić adres e-mail i zalogować się do Quenzo:',
    },
    reset: {
      subject: 'Ustaw nowe hasło',
      lead: 'Jeśli to nie Ty prosisz o nowe hasło, zignoruj tę wiadomość. Aby je ustawić, otwórz ten link:',
    },
  },
  pt: {
    verification: {
      subject: 'Confirme seu e-mail',
      lead: 'Abra este link para confirmar seu e-mail e entrar no Quenzo:',
    },
    reset: {
      subject: 'Redefina sua senha',
      lead: 'Se não foi você quem pediu uma nova senha, ignore este e-mail. Se foi, abra este link para criá-la:',
    },
  },
  ru: {
    verification: {
      subject: 'Подтвердите адрес почты',
      lead: 'Откройте ссылку, чтобы подтвердить адрес почты и войти в Quenzo:',
    },
    reset: {
      subject: 'Сброс пароля',
      lead: 'Если вы не просили сменить пароль, просто удалите это письмо. Если просили, задайте новый по ссылке:',
    },
  },
  tr: {
    verification: {
      subject: 'E-postanızı doğrulayın',
      lead: 'E-postanızı doğrulayıp Quenzo’ya giriş yapmak için bu bağlantıyı açın:',
    },
    reset: {
      subject: 'Şifrenizi sıfırlayın',
      lead: 'Yeni şifreyi siz istemediyseniz bu e-postayı dikkate almayın. Yeni bir şifre seçmek için bu bağlantıyı açın:',
    },
  },
  uk: {
    verification: {
      subject: 'Підтвердьте свою пошту',
      lead: 'Відкрийте це посилання, щоб підтвердити пошту й увійти в Quenzo:',
    },
    reset: {
      subject: 'Новий пароль',
      lead: 'Якщо ви не просили змінити пароль, просто не зважайте на цей лист. Щоб задати новий пароль, відкрийте посилання:',
    },
  },
}
