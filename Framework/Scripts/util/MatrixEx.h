#pragma once

/// Numbers in rows of one length. What is computed on the way stands in the log.
struct MatrixEx {
    template <class T> static int GetRowCount(const List<List<T>>& matrix) { return matrix.Count(); }
    template <class T> static int GetColumnCount(const List<List<T>>& matrix) { return matrix.IsEmpty() ? 0 : matrix[0].Count(); }
    static List<float> GetColumn(const List<List<float>>& value, int columnIndex);
    template <class T> static List<List<T>> TransposedMatrix(const List<List<T>>& matrix) {
        List<List<T>> turned;
        for (int i = 0; i < GetColumnCount(matrix); ++i) turned.Add(matrix.Select([i](auto& row) { return row[i]; }));
        return turned;
    }
    /// How many pairs stand the wrong way round.
    template <class T> static int InversionNumber(const List<T>& numbers) {
        int count = 0;
        for (int i = 0; i < numbers.Count(); ++i)
            for (int j = i + 1; j < numbers.Count(); ++j) count += numbers[i] > numbers[j];
        return count;
    }
    static List<List<float>> UpperTriangular(
        List<List<float>> matrix);    // no rows change places: a 0 on its way gives no numbers
    static float UpperTriangularDeterminant(const List<List<float>>& matrix);
    static float Determinant(const List<List<float>>& matrix);
    static List<List<float>> Multiply(const List<List<float>>& aMatrix, const List<List<float>>& bMatrix);
    static string GetLog(const List<List<float>>& value);    // "[1,2]\n[3,4]\n"
};
