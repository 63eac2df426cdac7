/*
 * Holds the English and Chinese wording of the countdowns and the display names of the festivals.
 * The view reads the wording while it renders. `festivalName` supplies both a row's heading and
 * the title of the task added from it, so a task keeps the name in the language that was current
 * when it was added.
 */
import type { HolidayRRule } from '#holiday/index.ts';
import { defineTexts, locale } from '../locale.ts';

export const texts = defineTexts({
  en: {
    countdowns: 'Countdowns',
    today: 'Today',
    // Returns only the word, because the row renders the number itself: 1 gives "day" and 5 gives
    // "days". A count of 0 doesn't get here, since the row then shows `today`.
    daysLeft: (count: number): string => (count === 1 ? 'day' : 'days'),
    addAsTask: 'Add as task',
    // The visible label is the same in each row, so the accessible name adds the festival to tell
    // the buttons apart.
    addNamed: (name: string) => `Add as task: ${name}`,
    added: (name: string) => `“${name}” was added to the inbox.`,
  },
  zh: {
    countdowns: '倒数日',
    today: '今天',
    // The word has no plural form in Chinese, so the count is ignored.
    daysLeft: () => '天',
    addAsTask: '添加为任务',
    addNamed: (name) => `添加为任务：${name}`,
    added: (name) => `已将“${name}”添加到收集箱。`,
  },
});

/**
 * Each key must equal the `key` of a rule from the holiday library. The `string` index type means
 * that the compiler doesn't report a missing entry, and `festivalName` throws for one.
 */
const FESTIVAL_NAMES: Record<string, { en: string; zh: string }> = {
  countdown_chuxi: { en: 'Chinese New Year’s Eve', zh: '除夕' },
  countdown_chunjie: { en: 'Spring Festival', zh: '春节' },
  countdown_yuanxiao: { en: 'Lantern Festival', zh: '元宵节' },
  countdown_qingming: { en: 'Qingming Festival', zh: '清明节' },
  countdown_duanwu: { en: 'Dragon Boat Festival', zh: '端午节' },
  countdown_qixi: { en: 'Qixi Festival', zh: '七夕' },
  countdown_zhongyuan: { en: 'Ghost Festival', zh: '中元节' },
  countdown_zhongqiu: { en: 'Mid-Autumn Festival', zh: '中秋节' },
  countdown_chongyang: { en: 'Double Ninth Festival', zh: '重阳节' },
  countdown_beixiaonian: { en: 'Little New Year (north)', zh: '北小年' },
  countdown_nanxiaonian: { en: 'Little New Year (south)', zh: '南小年' },
  countdown_new_year_day: { en: 'New Year’s Day', zh: '元旦' },
  countdown_valentine_day: { en: 'Valentine’s Day', zh: '情人节' },
  countdown_women_day: { en: 'Women’s Day', zh: '妇女节' },
  countdown_april_fool_day: { en: 'April Fools’ Day', zh: '愚人节' },
  countdown_labor_day: { en: 'Labour Day', zh: '劳动节' },
  countdown_mother_day: { en: 'Mother’s Day', zh: '母亲节' },
  countdown_children_day: { en: 'Children’s Day', zh: '儿童节' },
  countdown_father_day: { en: 'Father’s Day', zh: '父亲节' },
  countdown_party_founding_day: { en: 'Party Founding Day', zh: '建党节' },
  countdown_army_founding_day: { en: 'Army Day', zh: '建军节' },
  countdown_teachers_day: { en: 'Teachers’ Day', zh: '教师节' },
  countdown_national_day: { en: 'China’s National Day', zh: '国庆节' },
  countdown_halloween: { en: 'Halloween', zh: '万圣夜' },
  countdown_thanksgiving: { en: 'Thanksgiving', zh: '感恩节' },
  countdown_christmas_eve: { en: 'Christmas Eve', zh: '平安夜' },
  countdown_christmas: { en: 'Christmas Day', zh: '圣诞节' },
};

/**
 * Reads the language on each call, so `countdown_qixi` gives "Qixi Festival" under `en` and "七夕"
 * under `zh`.
 */
export const festivalName = ({ key }: HolidayRRule): string => FESTIVAL_NAMES[key][locale.language];
